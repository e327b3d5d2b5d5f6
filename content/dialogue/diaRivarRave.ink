// Bars 20 to 25: 20 s. Rivar has found out that the X-rays have a second side.

EXTERNAL wait(seconds)

VAR type = "Passive"

=== other_side ===
Mark: "Side A," it says here. "Ribs."
~ wait(0.7)
Rivar: And what's on side B?
~ wait(0.7)
Zir: Ribs, from behind.
~ wait(3)
Rivar_happy: Shall we see if it's louder?
~ wait(1.5)
DOTHIS
-> END
