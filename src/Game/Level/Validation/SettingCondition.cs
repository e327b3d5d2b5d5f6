/*
 * Turns a fault into the sentence that tells the player what a setting needs. GetLocalized picks a
 * text by the type and fills its bracketed placeholders, taking the numbers by name from
 * LevelValidation, so the messages follow the limits that are checked. Name and type are paired in
 * the resource that LevelErrorContainer reads. A pair that a helper doesn't know is logged and
 * gets 0 or an empty text instead of an exception.
 */
namespace Zomvara;

/// <summary>The kinds of requirements that a setting can fail.</summary>
public enum LevelErrorType
{
    None = -1,
    Null,
    Length,
    WrongExtension,
    FileNotFound,
    FileSize,
    NumberNegative,
    NumberOutRange,
    EventNumberNotEnough,
    Dimensions,
    Deserialization,
    FileCorruption,
}

/// <summary>One error, with the text that tells the player what is required.</summary>
public readonly record struct SettingCondition(LevelErrorName name, LevelErrorType type, bool recommended = false)
{
    /// <param name="value">The name of the file in question.</param>
    public string GetLocalized(string? value = null)
    {
        // The type's name becomes part of the key, as in "settingRequirement.Length", so renaming
        // a member of LevelErrorType also means renaming its text.
        var text = ZVString.Get(LevelValidation.ErrorTokenPreffix + type);
        switch (type)
        {
            case LevelErrorType.Length:
                return Fill(text, "[maxLength]", MaxLength);
            case LevelErrorType.WrongExtension:
                var types = name == LevelErrorName.PreviewSongWrongExtension ? GC.SupportedAudioFiles : GC.SupportedImageFiles;
                // The lists hold the extensions without a dot, as CheckFile compares them, so it
                // is put back here.
                return text.Replace("[extensions]", string.Join(' ', types.Select(extension => "." + extension)));
            case LevelErrorType.FileNotFound:
                // Without a file name, the text is returned with its placeholder still in it, and
                // the log tells of it.
                if (!string.IsNullOrEmpty(value))
                    return text.Replace("[fileName]", value);
                Log.Error("LevelErrorType.FileNotFound: dynamic value is null");
                return text;
            case LevelErrorType.FileSize:
                return text.Replace("[maxSize]", MaxSize());
            case LevelErrorType.NumberOutRange:
                var (min, max) = Range();
                return Fill(Fill(text, "[minNumber]", min), "[maxNumber]", max);
            case LevelErrorType.EventNumberNotEnough:
                return FillEventNumber(text);
            case LevelErrorType.Dimensions:
                return text.Replace("[dimensions]", Dimensions());
            case LevelErrorType.FileCorruption:
                return FillCorruption(text, value);
            default:
                return text;
        }
    }

    private float MaxLength =>
        name switch
        {
            LevelErrorName.ArtistLength => LevelValidation.MaxArtistLength,
            LevelErrorName.SongLength => LevelValidation.MaxSongLength,
            LevelErrorName.AuthorLength => LevelValidation.MaxAuthorLength,
            LevelErrorName.DescriptionLength => LevelValidation.MaxDescriptionLength,
            LevelErrorName.TagsLength => LevelValidation.MaxTagLength,
            _ => Unknown("Length error needs to be added here"),
        };

    /// <summary>
    /// Whole-number division in steps of a thousand: 20,000 bytes give "20 KB." and 2,000,000 give
    /// "2 MB.". A limit between two steps would be shown rounded down.
    /// </summary>
    private string MaxSize()
    {
        if (name == LevelErrorName.SyringeIconFileSize)
            return $"{LevelValidation.SyringeIconMaxFileSize / 1000} KB.";
        if (name == LevelErrorName.PreviewImageFileSize)
            return $"{LevelValidation.PreviewImageMaxFileSize / 1_000_000} MB.";
        Unknown("FileSize error needs to be added here");
        return "";
    }

    /// <summary>
    /// The hue is given as 0 to 100, as on the slider, not as the hundredth that the settings hold.
    /// </summary>
    private (float min, float max) Range()
    {
        if (name == LevelErrorName.SongLabelHueOutRange)
            return (LevelValidation.MinSongLabelHue, LevelValidation.MaxSongLabelHue);
        if (name == LevelErrorName.PreviewSongDurationOutRange)
            return (LevelValidation.MinPreviewSongDuration, LevelValidation.MaxPreviewSongDuration);
        return (Unknown("NumberOutRange error needs to be added here"), 0);
    }

    private string FillEventNumber(string text)
    {
        if (name == LevelErrorName.FinishLevelEventNumberNotEnough)
            return Fill(text, "[minNumber]", LevelValidation.MinFinishLevelEventNumber)
                .Replace("[eventName]", ZVString.Get("editor.FinishLevel"));
        return Fill(text, "[minNumber]", Unknown("EventNumberNotEnough error has not been added here")).Replace("[eventName]", "");
    }

    private string Dimensions()
    {
        var size = LevelValidation.SyringeIconRecommendedDimensions;
        if (name == LevelErrorName.SyringeIconDimensions)
            return $"{NumberText.Write(size.X)}x{NumberText.Write(size.Y)}";
        Unknown("Dimension error needs to be added here");
        return "";
    }

    private string FillCorruption(string text, string? value)
    {
        // Replace takes null as an empty text, so the placeholder disappears when no name is
        // given.
        text = text.Replace("[fileName]", value);
        // Compares by number, so these members of LevelErrorName have to stay next to each other.
        // Each has a text of its own, which is added in brackets.
        if (name is >= LevelErrorName.LevelDataNull and <= LevelErrorName.LevelRowsNull)
            return $"{text} ({ZVString.Get($"customLevelSelect.levelErrorName.{name}")})";
        Unknown("FileCorruption error needs to be added here");
        return text;
    }

    private static string Fill(string text, string placeholder, float number) => text.Replace(placeholder, NumberText.Write(number));

    /// <summary>
    /// Returns 0 so that it can stand in for the missing number inside an expression.
    /// </summary>
    private static float Unknown(string what)
    {
        Log.Error($"A new {what}");
        return 0;
    }
}
