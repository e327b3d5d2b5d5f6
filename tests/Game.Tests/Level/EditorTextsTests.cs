/*
 * Goes through the event types, enums and methods that the level editor shows and looks up the
 * text for each. Check finds the text of a key and measures it with the ruler against the room
 * that its control has. Problems are gathered in faults and asserted once at the end, so one run
 * lists them all. The tests of panels, lists and tools run once for each language, after switching
 * the game to it.
 */
using System.Reflection;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

/// <summary>The level editor makes a panel from every event type. Whatever such a panel says must exist and fit its place.</summary>
public sealed class EditorTextsTests : IDisposable
{
    // Widths inside the frames of a panel's controls. A control beside its label has half of the panel.
    private const int PanelWidth = 154;
    /// <summary>
    /// A property that can be null also has a check box beside its label, which leaves 76 - 18 =
    /// 58.
    /// </summary>
    private const int LabelWidth = 76;
    private const int CheckboxWidth = 138;

    /// <summary>What a check box takes from the text behind it.</summary>
    private const int BoxWidth = 18;
    private const int ButtonWidth = 140;
    private const int FilterButtonWidth = 72;
    private const int TitleWidth = 111;
    private const int ToggleWidth = 33;
    private const int SmallToggleWidth = 26;

    /// <summary>What the arrow of a closed list leaves.</summary>
    private const int ListWidth = 57;
    private const int WideListWidth = 134;

    /// <summary>What a slider and the field of its number leave beside the label.</summary>
    private const int SliderUnitWidth = 14;

    /// <summary>Up to the slider in the popup with the settings of a sound.</summary>
    private const int SoundSettingWidth = 48;

    /// <summary>
    /// Enums whose names are looked up without going through the property of an event. An enum
    /// added here needs a text "enum.Type.Name" for each of its values.
    /// </summary>
    private static readonly Type[] otherChoices =
    [
        typeof(ApprovalLevel),
        typeof(ConditionalEffectType),
        typeof(ConditionalType),
        typeof(EventCategory),
        typeof(GameSoundType),
        typeof(LetterMovementType),
        typeof(LevelDifficulty),
        typeof(SoundEffect),
        typeof(SpecialArtistType),
        typeof(ZVAudioLoadType),
        typeof(ZVTheme),
    ];

    private readonly TestFolder folder = new();
    private readonly Headless game;
    /// <summary>
    /// One text measures everything. Its font is part of the result, so it must be set to that of
    /// the control before Check is called.
    /// </summary>
    private readonly Text ruler;
    /// <summary>
    /// Sorted and without duplicates: a label that several event types share is reported once.
    /// </summary>
    private readonly SortedSet<string> faults = [];

    public EditorTextsTests()
    {
        game = folder.Play();
        ruler = Text.Make(Canvas.Make("Canvas").transform, "Ruler");
    }

    public void Dispose()
    {
        // In reverse order of the constructor, since the game was started from the folder.
        game.Dispose();
        folder.Dispose();
    }

    /// <summary>
    /// Taken from the game, so a new language is tested without a change here.
    /// </summary>
    public static TheoryData<SystemLanguage> Languages => [.. Tabulo.Localization.AvailableLanguages];

    [Theory]
    [MemberData(nameof(Languages))]
    public void Panels_have_all_their_words(SystemLanguage language)
    {
        ZVString.ChangeLanguage(language, setLanguageForVoice: false);
        foreach (var type in LevelEventInfo.All.Values)
        {
            // Titles are bold. The font must be plain again before the properties, or their labels
            // would be measured with the wrong one.
            ruler.font = Fonts.Bold;
            Check(TitleWidth, $"editor.{type.name}");
            ruler.font = Fonts.Plain;
            foreach (var property in type.propertiesInfo)
                if (property.controlAttribute is not DontShowAttribute)
                    CheckProperty(type, property);
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Theory]
    [MemberData(nameof(Languages))]
    public void Other_lists_have_all_their_words(SystemLanguage language)
    {
        ZVString.ChangeLanguage(language, setLanguageForVoice: false);
        foreach (var choices in otherChoices)
        foreach (var name in Enum.GetNames(choices))
            Check(PanelWidth, $"enum.{choices.Name}.{name}");
        // Three buttons side by side, with a gap and a frame
        foreach (var player in new[] { ZVPlayer.P1, ZVPlayer.P2, ZVPlayer.CPU })
            Check(PanelWidth / 3 - 3, $"enum.{nameof(ZVPlayer)}.{player}");
        Check(SmallToggleWidth, "editor.ChangePlayersRows.cpu");
        foreach (var choice in new[] { "selectAll", "selectNone" })
            Check(FilterButtonWidth, "editor." + choice);
        // Only the eases that the editor offers need a name, so CheckProperty leaves out Ease and
        // they are checked here.
        foreach (var ease in ZVEditorConstants.availableEases)
            Check(ListWidth, $"enum.Ease.{ease}");
        foreach (var (theme, variants) in ZVEditorConstants.ThemeVariants)
            for (var variant = 0; variant < variants; variant++)
                Check(ToggleWidth, $"enum.ZVTheme.{theme}.variant{variant}");
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Theory]
    [MemberData(nameof(Languages))]
    public void The_tempo_and_the_settings_of_sounds_have_room_for_their_words(SystemLanguage language)
    {
        ZVString.ChangeLanguage(language, setLanguageForVoice: false);
        foreach (var status in new[] { "instructions", "progress", "result" })
            Check(PanelWidth, "editor.BPMCalculator." + status);
        foreach (var button in new[] { "BPMCalculator.calculateBPM", "BPMCalculator.stop", "SetGameSound.setForAll" })
            Check(ButtonWidth, "editor." + button);
        foreach (var slider in new[] { "volume", "pitch", "pan" })
            Check(SoundSettingWidth, "editor." + slider);
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>
    /// The last number is how many public methods, inherited ones included, are listed with a
    /// description. It must be changed along with them, so that a method can't drop out of the list
    /// unnoticed.
    /// </summary>
    [Theory]
    [InlineData("level", typeof(LevelBase), 45)]
    [InlineData("room", typeof(ZVRoom), 50)]
    public void Methods_for_levels_are_described(string scope, Type owner, int count)
    {
        var listed = owner
            .GetMethods()
            .Where(static method => method.GetCustomAttribute<ListedMethodAttribute>() is { showDescription: true });

        Assert.Equal(count, listed.Count());
        foreach (var method in listed)
        {
            var key = $"customMethod.{scope}.{method.Name}";
            // With this width only a missing text is a fault.
            Check(int.MaxValue, key);
            // The timeline counts its rows from 1.
            if (Array.Exists(method.GetParameters(), static p => p.Name is "row" or "rowID"))
                Assert.Contains("0 is the first", ZVString.Get(key));
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>
    /// Descriptions and buttons bring their own key and end the check early. For other controls the
    /// label comes first, then the unit of a slider, then the names of the choices.
    /// </summary>
    private void CheckProperty(LevelEventInfo type, BasePropertyInfo property)
    {
        var control = property.controlAttribute;
        if (control is DescriptionAttribute description)
        {
            Check(int.MaxValue, description.key);
            return;
        }
        if (control is ButtonAttribute button)
        {
            Check(ButtonWidth, button.key!);
            return;
        }
        // A key of its own replaces the usual ones. Otherwise the text for this event type goes
        // before the one that all types share, and one of the two is enough.
        string[] labels = property.customLocalizationKey is { } own
            ? [own]
            : [$"editor.{type.name}.{property.name}", $"editor.{property.name}"];
        if (control is CheckboxAttribute)
            Check(CheckboxWidth, labels);
        else if (control.labelHeight != 0)
            Check((control.multiline ? PanelWidth : LabelWidth) - (property is NullablePropertyInfo ? BoxWidth : 0), labels);

        if (control is SliderAttribute { multiline: false, unit: { Length: > 0 } unit })
        {
            // A unit without a translation is shown as it stands, so it is measured that way and
            // isn't reported as missing.
            var word = ZVString.GetWithCheck("editor." + unit, out var isKnown);
            ruler.text = isKnown ? word : unit;
            if (ruler.preferredWidth > SliderUnitWidth)
                faults.Add(
                    $"{type.name}.{property.name}: no room is left for the slider beside \"{ruler.text}\". It needs multiline: true"
                );
        }

        // An enum that can be null is unwrapped first, since IsEnum is false for Nullable and its
        // choices would be skipped.
        var choices = Nullable.GetUnderlyingType(property.propertyInfo.PropertyType) ?? property.propertyInfo.PropertyType;
        if (control is DropdownAttribute list && choices.IsEnum && choices != typeof(Ease))
            CheckChoices(list.multiline ? WideListWidth : ListWidth, choices, list.options);
        if (control is ToggleGroupAttribute toggles && choices.IsEnum)
            CheckChoices(toggles.multiline ? 70 : ToggleWidth, choices, toggles.options, toggles.icons);
    }

    private void CheckChoices(int width, Type choices, string[]? names, bool icons = false)
    {
        // Without a list of options, all names of the enum can be chosen.
        foreach (var name in names ?? Enum.GetNames(choices))
        {
            // Tooltips say the word even when the control shows a picture.
            Check(icons ? PanelWidth : width, $"enum.{choices.Name}.{name}");
            // The picture of value B of enum A is looked for at Editor/A/A_B.
            if (icons && Resources.FindSprite($"Editor/{choices.Name}/{choices.Name}_{name}") is null)
                faults.Add($"{choices.Name}.{name} has no picture");
        }
    }

    /// <summary>The first of the keys that has a text counts.</summary>
    private void Check(int width, params string[] keys)
    {
        foreach (var key in keys)
        {
            var text = ZVString.GetWithCheck(key, out var exists);
            if (!exists)
                continue;
            ruler.text = text;
            // A text exactly as wide as its place still fits.
            if (ruler.preferredWidth > width)
                faults.Add($"{key} is {ruler.preferredWidth} wide, and has {width}");
            // The first text found is the one shown, so later keys aren't looked at, even when it
            // is too wide.
            return;
        }
        // Reached only if none of the keys has a text. The first and most specific one is named.
        faults.Add($"{keys[0]} is missing");
    }
}
