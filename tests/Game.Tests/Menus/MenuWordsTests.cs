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
            Start(GC.SceneLogo);
            Assert.Equal(language, ZVString.language);
            ExpectFitting();
            Start(GC.SceneMainMenu);
            ExpectFitting();
            foreach (var instruction in (string[])["selectConfirm", "copy", "copyConfirm", "erase"])
            {
                MenuWords.Set(Menu.slotSection.slotInstructions, ZVString.Get("slotMenu.instructions." + instruction));
                ExpectFitting();
            }
            Start(GC.SceneExpoLevelSelect, BuildKind.ShowFloor);
            Wait(0.1);
            ExpectFitting();
        }
    }

    private static void ExpectFitting()
    {
        foreach (var text in GameObject.FindComponents<Text>(includeInactive: true))
        {
            // The credits are as long as they need to be.
            if (text.GetComponent<Credits>() is not null || text.text.Length == 0)
                continue;
            var room = text.rectTransform.size;
            Assert.False(text.text.StartsWith("no key", StringComparison.Ordinal), text.text);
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
