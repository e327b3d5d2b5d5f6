/*
 * Compares what the game knows with what it offers: effects with the editor's table, places with
 * the dropdown of the SetTheme event, and entries of the pause menu with PauseSettings. Each test
 * takes the difference of two sets and hands it to AssertNone, which fails with one line for each
 * missing item.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

/// <summary>What levels can name, authors can choose. Whatever is missing, a message says where it belongs.</summary>
public class OfferedChoiceTests
{
    /// <summary>Places that are a variant of another one.</summary>
    private static readonly ZVTheme[] otherLooks =
    [
        ZVTheme.IntimateSimple,
        ZVTheme.InsomniacNight,
        ZVTheme.CrossesFalling,
        ZVTheme.CubesFallingNiceBlue,
        ZVTheme.CubesFallingWithBlueBloomAndCrossesAndMatrix,
        ZVTheme.OrientalTechnoClosed,
        ZVTheme.RooftopSummer,
        ZVTheme.RooftopAutumn,
        ZVTheme.NightSky,
        ZVTheme.CoffeeShopNight,
        ZVTheme.GardenNight,
        ZVTheme.TrainNight,
        ZVTheme.DesertNight,
        ZVTheme.HospitalWardNight,
        ZVTheme.ZadiWardSunrise,
        ZVTheme.SkylineBlue,
        ZVTheme.FloatingHeartWithCubes,
        ZVTheme.FloatingHeartBrokenWithCubes,
        ZVTheme.Tutorial,
        ZVTheme.StadiumStormy,
        ZVTheme.AthleteWardNight,
    ];

    [Fact]
    public void Every_effect_can_be_chosen() =>
        AssertNone(Enum.GetValues<ZVThemeFX>().Except(ZVEditorConstants.VFXInfos.Keys), "has no row in ZVEditorConstants.VFXInfos");

    [Fact]
    public void Every_place_can_be_chosen()
    {
        // The choices stand in the attribute on the "preset" property of the event. Single and the
        // cast throw if that property is gone or is no longer a dropdown.
        var offered = (
            (DropdownAttribute)LevelEventInfo.Of(LevelEventType.SetTheme)!.propertiesInfo.Single(IsPreset).controlAttribute
        ).options!;
        // The options are strings, so a place counts as offered only if its enum name is among
        // them letter by letter.
        AssertNone(
            Enum.GetValues<ZVTheme>().Except(otherLooks).Where(theme => !offered.Contains(theme.ToString())),
            "is neither in the list of LevelEvent_SetTheme nor, as a variant of another place, in the list of this test"
        );

        static bool IsPreset(BasePropertyInfo property) => property.name == nameof(LevelEvent_SetTheme.preset);
    }

    [Fact]
    public void Every_setting_of_the_pause_menu_does_something()
    {
        using var folder = new TestFolder();
        using var game = folder.Play();
        var menu = PauseMenuData.Shared;
        // Entries of these two types are left out, so they need no line in PauseSettings.
        var settings = menu.contents.Where(static entry =>
            entry.valueType is not (PauseContentValueType.None or PauseContentValueType.ModeChanger)
        );
        AssertNone(settings.Select(static entry => entry.name).Except(PauseSettings.All.Keys), "has no line in PauseSettings");
    }

    private static void AssertNone<T>(IEnumerable<T> missing, string fault)
    {
        // Joining nothing gives an empty string, which is how success is recognised. Otherwise the
        // text names all missing items at once, not just the first.
        var faults = string.Join('\n', missing.Select(one => $"{one} {fault}"));
        Assert.True(faults.Length == 0, faults);
    }
}
