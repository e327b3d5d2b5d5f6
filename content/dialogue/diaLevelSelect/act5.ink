// The gym.

=== Level_LuckyBreak_Passed ===
Athlete_barely: I woke up. My arm didn't.
Rivar: What's dripping?
Athlete_missed: My lucky ice.
~ doAthleteWardTransition()
-> END

=== Janitor_LuckyBreak ===
Janitor: One puddle. He's asked me to mop round it.
Janitor: So I have. It's a lovely edge.
-> END

=== Level_Injury_Passed ===
Athlete: Nine million people have looked up my sleeve.
Rivar: How many of them were you?
Athlete_barely: I had to see if it came down.
-> END

=== Janitor_Injury ===
Janitor: Nice photograph, that. Hung a bit crooked.
Janitor: I've straightened the television.
-> END

=== Level_Freezeshot_New ===
Athlete: Never say "fine" near the ball.
Zir: Why? It's hanging there perfectly fine.
Athlete_missed: Now it'll want to stay.
-> END

=== Level_Freezeshot_Passed ===
Athlete_happy: It came down! I only looked at my shoes!
Rivar: What's in the lucky bag?
Athlete: The other lucky bag. You can have them both.
SamuraiGirl: They're the same size! The Hand and the f-
Athlete: Never point at a bag.
-> END

=== Janitor_Freezeshot ===
Janitor: One sandwich, two metres up.
Janitor: I've put a plate under it.
-> END

=== Level_FreezeshotH_Passed ===
Athlete_happy: Everybody's signed. Somebody's signed the fork.
Zir: And what's wrong with the arm?
Athlete: Nothing. I don't want it finding out.
-> END

=== Janitor_FreezeshotH ===
Janitor: Ink on the sheets. Names, mostly.
Janitor: The Minister won't come out.
-> END

=== Level_AthleteTherapy_New ===
Rivar: What are you holding?
Athlete: The vaulting horse. It was coming through the wall.
Zir: That's a bed. It's still coming.
Rivar: And where does it end?
Athlete: Always let go when the bar is full. I never do.
-> END

=== Level_AthleteTherapy_Passed ===
Athlete_happy: It's off! I can feel the weather!
Miner: Three of us, that took. And a pulley.
Rivar: Whose is the Hand, by the way?
Zir_happy: Ours! I ordered it!
Rivar: From whom?
-> END

=== Janitor_AthleteTherapy ===
Janitor: One jersey. Walked to the laundry by itself.
Janitor: I held the door.
-> END

=== Level_RizodovozsTango_Passed ===
MrRizodovozTango: The hip's still dancing. It's on the landing.
MrsRizodovozTango_happy: You'll catch it up.
-> END

=== Janitor_RizodovozsTango ===
Janitor: One rose, chewed.
Janitor: Two sets of teeth. One of them in a glass.
-> END

=== Level_AthleteFinale_New ===
Athlete: Never let go of the last ball.
Samurai: Batter.
Athlete_barely: If it has to go, I want it to go up.
-> END

// Shown first where something lies on top of the game's windows.
=== Level_AthleteFinale_New_SteamOverlay ===
Zir: The windows fly about in this one.
Zir_prehit: Close whatever lies on top of them first.
-> END

=== Level_AthleteFinale_Passed ===
Athlete_happy: My arm's come down. What do people do with it?
Barista: Hold this.
Zir_barely: More bed in the cellar. I've stopped speaking to the tape.
Rivar: Why did the Hand flinch?
Zir: There's a draught.
Rivar: Would you step out of the gym with me, Hand?
-> END

=== Janitor_AthleteFinale ===
Janitor: Window pane, from the top floor.
Janitor: There isn't one. I've swept it anyway.
-> END

=== Level_RozezoZideruzedori_Passed ===
Weightlifter_happy: It's down!
Zir: And now?
Weightlifter: Is anybody using that piano?
-> END

=== Janitor_RozezoZideruzedori ===
Janitor: Dent in the floor.
Janitor: Downstairs they've got a bump.
-> END
