// The Minister's speech. Bar 13 and a little of the next: 6 s.

VAR type = "Passive"

=== Interlude ===
Politician_happy: That was "firstly".
Politician_barely: Somebody has ironed my notes.
-> END
