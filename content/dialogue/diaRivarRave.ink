// Bars 20 to 25: 20 s. Rivar has found out that the X-rays have a second side.

VAR type = "Passive"

=== other_side ===
Mark: "Side A," it says here. "Ribs."
Rivar: And what's on side B?
Zir: Ribs, from behind.
Rivar_happy: Shall we see if it's louder?
-> END
