// Saturday is asked what day it is. The song doesn't wait: 20 s for each part, 16 s for the last.

EXTERNAL wait(seconds)

VAR type = "Passive"

// Bars 1 to 6.
=== early ===
Zir_happy: Good morning! What day is it?
~ wait(0.9)
Saturday: Saturday.
~ wait(0.9)
Zir: Your chart says Tuesday.
~ wait(0.9)
Saturday: I'm early, then.
~ wait(0.9)
Zir: How early?
~ wait(0.9)
Allison: Since Sunday.
~ wait(0.9)
Zir_barely: I'll ask again on Tuesday.
-> END

// Bars 7 to 12.
=== others ===
Allison: What are the others for?
~ wait(0.9)
Saturday: Which others?
~ wait(0.9)
Allison: Monday.
~ wait(0.9)
Saturday: That's the wrapping.
~ wait(0.9)
Allison: Thursday?
~ wait(0.9)
Saturday_barely: That's the string.
~ wait(0.9)
Allison: I'd have liked a bow.
-> END

// Bars 13 to 18.
=== soup ===
Allison: I had a Wednesday once. There was soup.
~ wait(0.9)
Saturday: Was it a Saturday?
~ wait(0.9)
Allison: It was a Wednesday.
~ wait(0.9)
Saturday: With soup.
~ wait(0.9)
Allison: You could see the spoon from my bed.
~ wait(0.9)
Saturday_barely: Nobody told me about soup.
-> END

// Bars 19 to 23.
=== sixYawns ===
Zir: How do we know when it's you?
~ wait(0.9)
Saturday: Six yawns. Then I'm up.
~ wait(0.9)
Zir: Straight away?
~ wait(0.9)
Saturday_happy: Before the sixth is out. Press then.
~ wait(0.9)
Allison: I'll have the ones in between.
-> END
