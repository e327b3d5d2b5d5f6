// One press serves two rows. The chart plays on under both talks, so the pauses leave room to try it: the first talk ends in bar 7, and the
// second one a minute after the start.

EXTERNAL hidePanel(seconds)

VAR type = "Passive"

=== Tutorial0 ===
Zir: Two beds, and you have one button.
~ hidePanel(7)
Farmer: Two cows, one bucket.
Zir: When both arrive together, one press does both.
~ hidePanel(19)
DOTHIS
-> END

=== Tutorial1 ===
Zir: Now the second one is thirsty twice: on three and on seven.
~ hidePanel(19)
Farmer_happy: Nobody kicked.
Zir_happy: Off to the museum!
-> END
