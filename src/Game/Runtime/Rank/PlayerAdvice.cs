namespace Zomvara;

/// <summary>What Zir tells a player who doesn't get on.</summary>
public enum Advice
{
    None,

    /// <summary>Nearly all mistakes are on the same side of the beat, so the calibration doesn't fit.</summary>
    AlwaysEarly,
    AlwaysLate,

    /// <summary>The settings make the game easier.</summary>
    EasierButton,
}

/// <summary>
/// Finds out from the results of the story's levels whether the player needs advice. The save remembers it until the player has heard it.
/// </summary>
public static class PlayerAdvice
{
    private const int FailuresBeforeHelp = 3;

    /// <summary>Stands for the number of failures in a level with which Zir has already helped.</summary>
    private const int Helped = -1;

    /// <summary>The calibration comes first: who presses beside every beat gains little from an easier button.</summary>
    public static Advice due
    {
        get
        {
            // At a show, visitors find neither the settings nor the alarm clock.
            if (scnBase.isBooth)
                return Advice.None;
            var offset = Persistence.GetPressHabit();
            if (offset != 0)
                return offset < 0 ? Advice.AlwaysEarly : Advice.AlwaysLate;
            return levelToHelpWith == Level.None || !CanBeEasier ? Advice.None : Advice.EasierButton;
        }
    }

    /// <summary>The easier button is in use, so the advice names the ones that are easier still.</summary>
    public static bool buttonIsEasy => Persistence.GetDefibrillatorP1() == DefibMode.Easy;

    public static Level levelToHelpWith => LevelSelector.LevelFromString(Persistence.GetLevelToHelpWith());

    /// <summary>A level has ended.</summary>
    /// <param name="offset">How early (below 0) or late the players press by habit.</param>
    public static void NoteHabit(float offset)
    {
        // Whoever has heard of it and left the calibration as it is doesn't hear of it after each level.
        var isKnown = Persistence.GetAdvisedCalibration() == ZVCalibration.calibration_i;
        Persistence.SetPressHabit(isKnown ? 0 : offset);
    }

    /// <summary>A level has ended with or without a cure.</summary>
    public static void NoteResult(string level, bool isCured)
    {
        if (isCured)
        {
            Persistence.SetFailures(level, 0);
            if (Persistence.GetLevelToHelpWith() == level)
                Persistence.SetLevelToHelpWith(null);
            return;
        }
        var failures = Persistence.GetFailures(level);
        if (failures == Helped)
            return;
        Persistence.SetFailures(level, ++failures);
        if (failures >= (level == nameof(Level.OrientalTechno) ? 1 : FailuresBeforeHelp))
            Persistence.SetLevelToHelpWith(level);
    }

    /// <summary>The player hears the advice now.</summary>
    public static void Give(Advice advice)
    {
        if (advice == Advice.EasierButton)
        {
            Persistence.SetFailures(Persistence.GetLevelToHelpWith()!, Helped);
            Persistence.SetLevelToHelpWith(null);
        }
        else
        {
            Persistence.SetAdvisedCalibration(ZVCalibration.calibration_i);
            Persistence.SetPressHabit(0);
        }
        Persistence.SaveCurrentSlot();
    }

    private static bool CanBeEasier => Persistence.GetDefibrillatorP1() is DefibMode.Easy or DefibMode.Normal or DefibMode.Hard;
}
