// What is said in the ward, before and after the levels.

INCLUDE diaLevelSelect/story.ink
INCLUDE diaLevelSelect/act1.ink
INCLUDE diaLevelSelect/act2.ink
INCLUDE diaLevelSelect/act3.ink
INCLUDE diaLevelSelect/act4.ink
INCLUDE diaLevelSelect/act5.ink
INCLUDE diaLevelSelect/act6.ink
INCLUDE diaLevelSelect/visitors.ink
INCLUDE diaLevelSelect/advice.ink

EXTERNAL setDialogueType(kind)
EXTERNAL wait(seconds)
EXTERNAL hidePanel(seconds)
EXTERNAL playSound(soundName, volume)
EXTERNAL shakeCam()
EXTERNAL doAct5Intro()
EXTERNAL moveVuzuzToVendingMachine()
EXTERNAL liftSheet()
EXTERNAL doAthleteWardTransition()
EXTERNAL goToAlarmClock()

VAR type = "Active"

// How the last level went: when its presses came on the whole, and how many were missed
VAR feedback = "Null"
VAR mistakeCount = 0
// Act 5 has begun: until Zadi is cured at night, Zureda sits on the stairs to the gym
VAR stairsWereTaken = false
// The player let her fly, and she isn't back for the finale
VAR vuzuzIsAway = false
// What the player can still make easier
VAR buttonIsEasy = false
VAR canBeSlower = false

=== Headache ===
Zir: You're wearing a groove.
-> END

=== MashingLockedLevel ===
Samurai: Locked.
-> END
