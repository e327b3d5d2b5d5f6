// Only the people at the stand can call this up: Rivar has looked behind the curtain.

VAR type = "Active"
VAR username = ""

=== Secret ===
Rivar: There is a hand here. It belongs to {username}.
Rivar_prehit: And {username} is attached to what?
Zir: A queue, mostly. It goes out of the door.
Rivar_happy: I'll need a longer tape.
-> END
