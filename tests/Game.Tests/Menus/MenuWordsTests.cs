/*
 * Measures the texts of the first questions, the main menu and the level selection of the show
 * build in each available language, with and without the smooth letters. The language is saved in
 * one start and read by the next, as for a player who comes back. ExpectFitting then compares
 * every text that has content, hidden ones included, with the room it has, leaving out the
 * credits.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>In no language is a text of the menus cut, missing or wider than its place.</summary>
public sealed class MenuWordsTests : MenuPlay
{
    public static TheoryData<SystemLanguage> Languages => [.. ZVString.AvailableLanguages];

    [Theory]
    [MemberData(nameof(Languages))]
    public void Texts_fit_into_their_places(SystemLanguage language)
    {
        foreach (var isSmooth in (bool[])[false, true])
        {
            Start(GC.SceneLogo);
            Persistence.SetLanguage(language);
            Persistence.SetReducePixelFontUsage(isSmooth);
            Persistence.SaveAll();
            // The second start reads the settings that the first one saved, because both use the
            // same save folder.
            Start(GC.SceneLogo);
            Assert.Equal(language, ZVString.language);
            ExpectFitting();
            LookAtRowOfWindows();
            Start(GC.SceneMainMenu);
            ExpectFitting();
            foreach (var instruction in (string[])["selectConfirm", "copy", "copyConfirm", "erase"])
            {
                // These instructions appear one at a time in the same text, so each is put there
                // and measured.
                MenuWords.Set(Menu.slotSection.slotInstructions, ZVString.Get("slotMenu.instructions." + instruction));
                ExpectFitting();
            }
            Start(GC.SceneExpoLevelSelect, BuildKind.ShowFloor);
            Wait(0.1);
            ExpectFitting();
        }
    }

    /// <summary>Only Windows and macOS have this row among the first questions. It stands beside a long name, and its letters aren't small.</summary>
    private void LookAtRowOfWindows()
    {
        // Set before the scene loads, since the row is only built for some platforms.
        ZVBase.platform = Platform.Windows;
        Scenes.Load(GC.SceneLogo);
        Wait(0.5);
        var row = scnLogo.instance!.firstTimeSetupMenu.currentMode!.CurrentCategory.Find(PauseContentName.StreamerMode)!.arrows!;
        foreach (var movement in PauseMenuContentData.DesktopWindowMovements)
        {
            // The value is checked before each step, so the row must begin at the first movement
            // and go through them in the order of the list.
            Assert.Equal(movement, row.contentData.currentWindowMovementValue);
            Assert.True(row.valueText is { fontSize: 8, lineCount: <= 2 }, $"\"{row.valueText.text}\" has small letters");
            row.ChangeContentValue(1, shiftPressed: false);
        }
        // Takes back the choice made by the steps above, so it doesn't reach the next language or
        // pass.
        Persistence.windowMovement.Reset();
    }

    private static void ExpectFitting()
    {
        foreach (var text in GameObject.FindComponents<Text>(includeInactive: true))
        {
            // The credits are as long as they need to be.
            if (text.GetComponent<Credits>() is not null || text.text.Length == 0)
                continue;
            var room = text.rectTransform.size;
            // A text that begins with "no key" counts as a missing translation.
            Assert.False(text.text.StartsWith("no key", StringComparison.Ordinal), text.text);
            // A text that doesn't wrap can only be too wide, and one that wraps can only be too
            // high. The height may exceed the room by one unit.
            Assert.True(
                text.wrap || text.preferredWidth <= room.X,
                $"{text.name}: \"{text.text}\" is {text.preferredWidth} wide in {room.X}"
            );
            Assert.True(
                !text.wrap || text.preferredHeight <= room.Y + 1,
                $"{text.name}: \"{text.text}\" is {text.preferredHeight} high in {room.Y}"
            );
        }
    }
}
