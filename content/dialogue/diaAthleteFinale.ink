// Lucky bats, with no charm left but the ball. Three talks, in songs that don't wait.

EXTERNAL wait(seconds)

VAR type = "Passive"

// Bars 71 to 99: 26 s.
=== cups ===
Barista: You need practice. I need fewer cups.
~ wait(2)
Athlete: Never bat crockery.
~ wait(2)
Barista: Is that a rule?
~ wait(2)
Athlete_barely: It is now.
~ wait(2)
Barista: They're chipped. It's a kindness.
~ wait(2)
SamuraiBaseball: Next.
-> END

// Bars 133 to 160: 25 s.
=== last_ball ===
Athlete: We're out of crockery.
~ wait(1.4)
Rivar: What happens when you hit the ball?
~ wait(1.4)
Athlete_barely: Then I've had it. All of it. My luck.
~ wait(1.4)
Miner: It's not coal, lad. There's no last bucket.
~ wait(1.4)
SamuraiBaseball: Swing.
~ wait(1.4)
Athlete_prehit: Somebody tell me when it comes down.
-> END

// Bars 199 to 222: 22 s. The leaves turn.
=== autumn ===
Zir: It's still up.
~ wait(3.2)
Farmer: That's the barley in.
~ wait(2.2)
Athlete: I've had no luck since July. I found four coins.
~ wait(4.2)
Barista: You want a scarf.
~ wait(1.6)
Zir_prehit: Here it comes!
-> END

// Three tips for each part, then company.

=== GameOver_WithDeaths_1 ===
Athlete: Still got the ball. So that was practice.
Zir: If it stops in the air, press with the crack.
-> END

=== GameOver_WithDeaths_2 ===
Athlete: My left sock slipped. That's all that was.
Zir: A ball, a cup, a ball, a cup. It's one tune.
-> END

=== GameOver_WithDeaths_3 ===
SamuraiBaseball: Later.
Zir: He means the frozen ones. They all come a beat late.
-> END

=== GameOver_WithDeaths_Max ===
Athlete: I'm good at standing here.
-> END

// The cups.
=== GameOver_AfterBar_99_WithDeaths_1 ===
Barista: Those were chipped anyway.
Zir: The long ones want holding. Let go where they end.
-> END

=== GameOver_AfterBar_99_WithDeaths_2 ===
Zir: Shut your eyes. Cups and balls don't sound alike.
-> END

=== GameOver_AfterBar_99_WithDeaths_3 ===
Rivar: Would you try it with a loose wrist?
-> END

=== GameOver_AfterBar_99_WithDeaths_Max ===
Barista: I know where there's another box.
-> END

// The last ball.
=== GameOver_AfterBar_151_WithDeaths_1 ===
Athlete: It's back in my hand. It does that.
Zir: Breathe out while it hangs. Press when it cracks.
-> END

=== GameOver_AfterBar_151_WithDeaths_2 ===
Miner: Same bucket, lad. Same well.
-> END

=== GameOver_AfterBar_151_WithDeaths_3 ===
Rodney: Doctor kept his eyes shut. He says you should.
-> END

=== GameOver_AfterBar_151_WithDeaths_Max ===
Farmer: The barley can wait.
-> END

=== GameOver_AfterBar_185_WithDeaths_1 ===
Athlete: It nearly went up. I felt it think about it.
-> END

=== GameOver_AfterBar_185_WithDeaths_2 ===
Zir: Six short! I'd already fetched the ladder.
-> END

=== GameOver_AfterBar_185_WithDeaths_3 ===
SamuraiBaseball: Autumn.
-> END

=== GameOver_AfterBar_185_WithDeaths_Max ===
Barista: Hold this. Now hit that.
-> END
