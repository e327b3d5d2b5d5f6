// Between the lifts. "level0" and so on are said in the hall, "level0_0" beside the cabinet, "level0complete" after the first good lift.

VAR type = "Active"

=== level0 ===
Weightlifter: I was told there's a down.
Weightlifter_happy: Up first, I think. It's always up first.
Zir: One press a side. Together, evenly, about a second apart.
-> END

=== level0complete ===
Weightlifter_happy: It's up! Now what?
Zir: Now a heavier one.
-> END

=== level1 ===
Zir: Two pills a side. Twice as often, half as far.
Weightlifter: Do I take them with water?
Zir: With the metronome. It's in the pause menu.
Zir: One tick a pill.
-> END

=== level2 ===
Samurai: Soup.
Zir: He means two on the right for each one on the left.
-> END

=== level3 ===
Weightlifter: It's the wrong way round.
Zir: So are you. Two on the left now.
-> END

=== level4 ===
Barista: Three and three. I carry that to table nine.
-> END

=== level5 ===
Zir: Three on the left, one on the right.
Weightlifter_barely: My left is taller than my right. Is that on the chart?
-> END

=== level6 ===
Athlete: Both. Left, right, left. Both again.
Athlete: Never look up at it. It notices.
-> END

=== level7 ===
Zir: Four a side. It tips sooner, so stay close together.
-> END

=== level8 ===
Weightlifter: I waved at somebody. It cost me the last one.
Zir: Four on the right. Wave with neither.
-> END

=== level9 ===
Samurai: Stairs.
Athlete: Four on the left, three on the right. He's never wrong.
-> END

=== level10 ===
Zir: Five on the right, one on the left. Slower. There's no rush.
-> END

=== level11 ===
Weightlifter_happy: Five each! That's my whole hand. And the other.
-> END

=== level12 ===
Zir: Six on the left. The sixth is on order.
Weightlifter: Since March?
-> END

=== level13 ===
Weightlifter: That's all of them. The cupboard's empty.
Zir: Six a side. Keep it quick, or it won't even start.
-> END

=== level13_0 ===
Barista: I'm not watching. I just happen to stand here.
-> END

=== level13complete ===
Weightlifter_happy: I see it! Under me! Is that the floor?
-> END

=== level14 ===
Zir: No more levels. The night shift brings what it finds.
Weightlifter: And when is it down?
Zir: When you've dropped it three times.
-> END
