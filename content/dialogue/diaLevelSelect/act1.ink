// The long ward. Whoever has been cured speaks first (_Passed), then the next patient (_New). The Janitor has two lines on the mess.

=== Level_OrientalTechno_Passed ===
Samurai_happy: Better.
Zir_happy: Once round the earth! He landed in his slippers!
Vuzuz: And who is going to iron him?
SamuraiGirl: Has anybody noticed that the Hand and the f-
Vuzuz: Slippers off the bed.
-> END

=== Janitor_OrientalTechno ===
Janitor: Paper doors, four. Handkerchief, never used.
Janitor: Found a cloud. Put it back.
-> END

=== Level_OrientalDubstep_Passed ===
Samurai: Empty.
Zir: The last one took the gravel with it.
Samurai_barely: Rake.
-> END

=== Janitor_OrientalDubstep ===
Janitor: Gravel. In the soap, the soup and the piano.
Janitor: Left it in a nice wave. He'll want to do the rest.
-> END

=== Level_Intimate_New ===
Girl_happy: Morning! I'm getting wool! Then I'm getting more!
Boy_missed: Hel-
Zir: Two beats gone. He had them at breakfast.
-> END

=== Level_Intimate_Passed ===
Boy_happy: Hello.
Girl: WHAT? SAY IT INTO THE TIN!
Boy_barely: Hello, tin.
-> END

=== Janitor_Intimate ===
Janitor: String. Out of the window, round the town, back in.
Janitor: Something in a sheet tripped on it. It had a book.
-> END

=== Level_IntimateH_Passed ===
Girl_happy: I said it! I said the whole answer!
Zir: It was half a second long.
Girl: You should hear the long version!
-> END

=== Janitor_IntimateH ===
Janitor: Wool. She's knitted the string a jacket.
Janitor: It did look cold.
-> END

=== Level_OrientalInsomniac_New ===
SamuraiBoss_missed: [shout]WHO GOES THERE!
SamuraiBoss_barely: Sorry. I thought you were the end of something.
Zir: He means the wall. There's nothing in it.
SamuraiBoss: Put your ear to it.
SamuraiBoss_barely: Ah. Then you'll have to trust me.
-> END

=== Level_OrientalInsomniac_Passed ===
SamuraiBoss_happy: [slow]And then seven. Sorry.
Zir_happy: Nineteen metres off his bed!
Zir_barely: And nineteen more in the cellar. It's this tape.
Vuzuz: The door to the east wing is open. Nobody there can stop.
Zir: Stop what?
Vuzuz: Whatever they were doing.
-> END

=== Janitor_OrientalInsomniac ===
Janitor: Petals. In the fuse box.
Janitor: And sixes, all down the wall. They don't wash off.
-> END

=== Level_InsomniacHard_Passed ===
SamuraiBossAlt_happy: He sleeps with open eyes. Would it be a bother if I went in?
Zir_barely: Thirty more metres in the cellar. I've boiled the tape.
Vuzuz: Somebody put that fuse back. After his breakfast.
~ doAct5Intro()
-> END

=== Janitor_InsomniacHard ===
Janitor: Fox hair, on the fuse.
Janitor: He wiped his feet, mind. All four.
-> END

// New Year and the week of pumpkins.

=== Level_GongXi_Passed ===
GirlCNY_missed: There's a BOY in there! I've been feeding a BOY!
BoyTangzhuang_happy: Good lettuce.
-> END

=== Janitor_GongXi ===
Janitor: Lettuce, wall to wall.
Janitor: Brings luck. I brought a mop.
-> END

=== Level_Halloween_Passed ===
SamuraiPirate_happy: Treasure.
Zir: That's an egg.
SamuraiPirate: Breakfast.
-> END

=== Janitor_Halloween ===
Janitor: One eye patch, in the gravy.
Janitor: Nobody's missing an eye. I did ask.
-> END
