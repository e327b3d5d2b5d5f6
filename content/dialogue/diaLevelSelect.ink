// What is said in the ward, before and after the levels.

EXTERNAL setDialogueType(kind)
EXTERNAL wait(seconds)
EXTERNAL hidePanel(seconds)
EXTERNAL shakeCam()
EXTERNAL doAct5Intro()
EXTERNAL moveVuzuzToVendingMachine()
EXTERNAL doAthleteWardTransition()

VAR type = "Active"

=== Headache ===
Zir: You're wearing a groove.
-> END

=== MashingLockedLevel ===
Samurai: Locked.
-> END
