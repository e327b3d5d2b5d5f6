// What Rivar and Vuzuz say behind the curtain while somebody holds on. The song doesn't wait.

VAR type = "Passive"

=== heard_1 ===
Rivar: Whose sleeve is that?
Vuzuz: Hospital property.
-> END

=== heard_2 ===
Rivar: It's warm. Since when?
Vuzuz: Lift with the knees.
-> END

=== heard_3 ===
Rivar: And where does it go?
Vuzuz: Close the curtain. It's listening.
-> END
