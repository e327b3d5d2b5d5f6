// Zir helps whoever doesn't get on. The words in quotation marks are those of the settings.

=== Zir_AlwaysLate ===
Zir: You press late. Every time, by the same bit.
-> alarm_clock

=== Zir_AlwaysEarly ===
Zir: You press early. Every time, by the same bit.
-> alarm_clock

=== alarm_clock ===
Zir_prehit: It's not your hand. It's the button's clock.
+ [Go and set it]
  ~ goToAlarmClock()
  Zir_happy: It likes company. Don't mention the time.
+ [Not now]
  Zir: It's in the settings. "Timing", then "Calibrate".
- -> END

=== Zir_EasierButton ===
Zir: I keep a kinder button. Don't tell the Doctor.
{buttonIsEasy:
  Zir_prehit: Switch on "Easier still", then change "Button".
- else:
  Zir_prehit: Settings, "Comfort". Set your "Button" to "Easy".
}
{canBeSlower:
  Zir: The song can go slower, too. Its heart likes ice.
}
-> END
