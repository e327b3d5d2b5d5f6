// The Long Bed's book. Mark reads out that night, and does the voices.

EXTERNAL setDialogueType(kind)
EXTERNAL runEvent(tag)
EXTERNAL wait(seconds)

VAR type = "Passive"

// Bars 2 to 13: 13 s.
=== opening ===
Mark: "Private," it says here. Page one.
~ wait(1)
BookEye_barely: Page two as well.
~ wait(1)
Mark: So he turned to page three.
-> END

// Bars 33 to 60: 30 s.
=== record ===
Mark: It was her first night. Thirty-eight years ago.
~ wait(0.8)
Mark: "Five," said the young doctor. "Six." Then there's a blot.
~ wait(0.8)
Vuzuz: I was early. I was so keen.
~ wait(0.8)
Mark: "By morning the bed was out of the door."
~ wait(0.8)
Mark: "Distinguishing marks: sleeps with one hand out."
~ runEvent("feet")
SamuraiGirl_missed: FEET. The Hand and the FEET.
~ wait(1.6)
Zir_barely: There was never a draught.
~ wait(0.8)
DOTHIS
-> END

// The music waits. Her hand lies beside yours. Each answer is an event of the chart, which keeps the ending.
=== ticket ===
~ setDialogueType("Active")
Vuzuz: I have a ticket. I renew it every spring.
Vuzuz_barely: Do I use it? You are the one to ask.
+ [Hold her hand]
  ~ runEvent("vuzuzStays")
  DOTHIS
+ [Wave]
  ~ runEvent("vuzuzLeaves")
  DOTHIS
- -> END

=== GameOver_WithDeaths_1 ===
BookEye: Good. Shut.
Zir: Ice stops the wave. Fire sends it twice as far.
-> END

=== GameOver_WithDeaths_2 ===
Mark: "Not yet," said the Hand. It doesn't say that. I do.
Zir: Listen for which it is before you look.
-> END

=== GameOver_WithDeaths_3 ===
Zir: The eyes only stare. They don't keep time.
-> END

=== GameOver_WithDeaths_4 ===
Mark: I've kept a finger in the page.
-> END

=== GameOver_WithDeaths_5 ===
BookEye_barely: You could read something else. We have atlases.
-> END

=== GameOver_WithDeaths_6 ===
Rivar: Would it help if I held the cover?
-> END

=== GameOver_WithDeaths_Max ===
Mark: "Once more," he said. Higher. "Once more!"
-> END
