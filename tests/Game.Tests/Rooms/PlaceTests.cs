/*
 * Plays small levels and checks how the places behind the rows look, move and sound. A test gets
 * its text from RoomLevel.Text, starts a Play that it disposes at its end, and reaches a place
 * through a room's ShowThemeBackgrounds or PreloadTheme, or directly through LoadLevelAsset. It
 * then changes the place, lets time pass with Frame or RunTo, and compares the state that is left.
 * The wait matters, since an assertion may aim at the middle of an animation or at its end.
 * Helpers at the bottom look up sprites and count uncovered pixels.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Rooms;

public class PlaceTests
{
    /// <summary>
    /// Both ends of a theme's bounds are tried, since that is where a backdrop would first run out.
    /// Failures are gathered in a list, so that one run names each theme and position that leaves a
    /// gap.
    /// </summary>
    [Fact]
    public void Places_fill_the_picture_wherever_they_are_scrolled()
    {
        using var play = new Play(RoomLevel.Text([0]), pictures: true).Begin();
        var room = play.Scene.rooms[0];
        var bare = new List<string>();
        foreach (var (theme, (min, max)) in ZVEditorConstants.EditorThemeBounds)
        {
            room.ShowThemeBackgrounds(theme);
            // Magenta lies behind the place, so a pixel that nothing covers keeps exactly this
            // colour and BarePixels can count it.
            Vfx.BgColor(new Color(1, 0, 1), 0);
            foreach (var position in (ReadOnlySpan<float>)[min, max])
            {
                room.ScrollTheme(position, 0, Ease.Linear);
                play.Frame();
                if (BarePixels(play.Picture) is > 0 and var count)
                    bare.Add($"{theme} at {position}: {count}");
            }
        }
        Assert.Empty(bare);
    }

    /// <summary>
    /// Sliding needs a change between the open and the closed variant while the ward is in view.
    /// The first showing therefore stands still, the next three changes slide, and after Sky the
    /// doors are closed at once although they were open when last seen.
    /// </summary>
    [Fact]
    public void The_samurai_s_doors_and_lanterns_slide_while_one_sees_them()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        foreach (
            var (theme, slides) in (ReadOnlySpan<(ZVTheme, bool)>)
                [
                    (ZVTheme.OrientalTechnoClosed, false),
                    (ZVTheme.OrientalTechno, true),
                    (ZVTheme.OrientalTechnoClosed, true),
                    (ZVTheme.OrientalTechno, true),
                    (ZVTheme.Sky, false),
                    (ZVTheme.OrientalTechnoClosed, false),
                ]
        )
        {
            room.ShowThemeBackgrounds(theme);
            if (theme == ZVTheme.Sky)
                continue;
            // A tenth of a second falls within the movement: the doors still play, and the
            // lanterns are at neither of their two end heights.
            play.RunTo(play.Now + 0.1);
            var ward = room.samuraiWard!;
            var (y, isOpen) = (ward.lanternsContainer.y, theme == ZVTheme.OrientalTechno);
            // The theme stands on both sides of the comparison merely so that a failure tells
            // which step it belongs to.
            Assert.Equal((theme, slides), (theme, ward.backgroundDoors.isPlaying));
            Assert.Equal((theme, slides), (theme, y != ward.baseLanternsY && y != ward.showLanternsTargetY));
            // Two more seconds let the movement finish, so the lanterns must now be exactly at the
            // end that fits the theme.
            play.RunTo(play.Now + 2);
            Assert.Equal(isOpen, ward.lanternsStarted);
            Assert.Equal(
                (isOpen ? ward.showLanternsTargetY : ward.baseLanternsY, false),
                (ward.lanternsContainer.y, ward.backgroundDoors.isPlaying)
            );
        }
    }

    /// <summary>
    /// The numbers are the x at first, the home x, and the x after a reset. Room 1 starts at 4274,
    /// which is 250 left of its home at 4524; room 3 starts at 9774, which is 750 left of 10524;
    /// room 0 starts at home.
    /// </summary>
    [Theory]
    [InlineData(0, 1524, 1524, 1524)]
    [InlineData(1, 4274, 4524, 4274)]
    [InlineData(3, 9000 + 1024 - 250, 9000 + 1524, 9000 + 1024 - 250)]
    public void The_ward_shows_another_stretch_in_each_room(int room, float shown, float home, float reset)
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var shows = play.Scene.rooms[room];
        shows.ShowThemeBackgrounds(ZVTheme.HospitalWard);
        Assert.Equal((shown, home), (shows.activeBackground!.x, shows.defaultPositions[ZVTheme.HospitalWard]));
        // Scrolling counts from the home position and not from where the room started: in room 1,
        // 100 gives 4524 - 100 = 4424, not 4174. TryResetScroll goes back to the start instead.
        shows.ScrollTheme(100, 0, Ease.Linear);
        Assert.Equal(home - 100, shows.activeBackground.x);
        shows.TryResetScroll();
        Assert.Equal(reset, shows.activeBackground.x);
    }

    /// <summary>
    /// A turned camera sees past the corners of its picture, so each backdrop needs an object named
    /// BeyondTheEdges at both ends of its scrolling range. The search goes by that exact name.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(3)]
    public void A_place_goes_on_beyond_its_edges_for_a_camera_that_turns(int room)
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var shows = play.Scene.rooms[room];
        shows.camera.transform.angle = 5;
        var bare = new List<string>();
        foreach (var (theme, (min, max)) in ZVEditorConstants.EditorThemeBounds)
        {
            shows.ShowThemeBackgrounds(theme);
            foreach (var position in (ReadOnlySpan<float>)[min, max])
            {
                shows.ScrollTheme(position, 0, Ease.Linear);
                play.Frame();
                if (shows.activeBackground!.GetComponentsInChildren<Transform>().All(static t => t.name != "BeyondTheEdges"))
                    bare.Add($"{theme} at {position}");
            }
        }
        Assert.Empty(bare);
    }

    /// <summary>
    /// RepositionRowsAndStrips may run while WavyRows holds the row container off its resting
    /// height. The wall must come out where it was before, so its place must not depend on the
    /// momentary offset.
    /// </summary>
    [Fact]
    public void The_ward_makes_room_for_four_rows_that_bob()
    {
        using var play = new Play(RoomLevel.Text([0, 0, 0, 0])).Begin();
        var room = play.Scene.rooms[0];
        room.ShowThemeBackgrounds(ZVTheme.HospitalWard, affectRowContainers: false);
        var wall = room.hospitalWard!.wall.wall;
        var y = wall.y;
        room.AddThemeFX(ZVThemeFX.WavyRows);
        play.RunTo(play.Now + 0.3);
        // Without this check the last assertion could pass just because the rows had not moved
        // yet.
        Assert.NotEqual(0, room.rowContainer.y);
        room.RepositionRowsAndStrips(instant: true);
        Assert.Equal(y, wall.y);
    }

    [Fact]
    public void Nothing_in_a_place_covers_the_hands_that_press_in_its_room()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        foreach (var theme in Enum.GetValues<ZVTheme>())
            play.Scene.rooms[0].PreloadTheme(theme);
        // Inactive objects are included, because preloading a theme does not mean that it is on
        // show, and a layer hidden now may be switched on later.
        var layers = ZVBase
            .gm.parentContainer!.gameObject.GetComponentsInChildren<PlaceLight>(includeInactive: true)
            .SelectMany(static place => place.gameObject.GetComponentsInChildren<SheetSprite>(includeInactive: true))
            .ToArray();
        // Proves that the search found layers in the Default sorting layer, without which the next
        // assertion could hold for an empty list.
        Assert.Contains(layers, static l => l.sortingLayer == SortingLayer.Default);
        // Tuples compare the sorting layer first and the order second. A sprite in a later layer
        // fails whatever its order, and one in Default fails from ButtonOrder upwards.
        Assert.DoesNotContain(
            layers,
            static l => (l.sortingLayer, l.sortingOrder).CompareTo((SortingLayer.Default, scrHandController.ButtonOrder)) >= 0
        );
    }

    /// <summary>
    /// The ward first scrolls through its beginning and becomes seamless between 0.7 and 1.2
    /// seconds at this speed. From then on its x has to stay within a stretch 510 wide, from 995 to
    /// 1505, however long it runs.
    /// </summary>
    [Fact]
    public void A_ward_that_scrolls_on_repeats_its_middle_without_end()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var ward = play.Scene.currentLevel.LoadLevelAsset<ZVMainWard>();
        ward.scrollSpeed = 1000;
        play.RunTo(play.Now + 0.7);
        Assert.False(ward.isSeamless);
        play.RunTo(play.Now + 0.5);
        Assert.True(ward.isSeamless);
        for (var i = 0; i < 30; i++)
        {
            play.Frame();
            Assert.InRange(ward.x, 995, 995 + 510);
        }
        // Once the middle repeats, the left end must be gone and the extra piece shown, or the
        // jump back would be visible.
        Assert.False(ward.leftEnd.activeSelf);
        Assert.True(ward.seamlessExtra.activeSelf);
    }

    /// <summary>
    /// Night falls in the first cafe alone. The second must keep its day sprite, which fails if
    /// both copies share their lighting state.
    /// </summary>
    [Fact]
    public void A_place_can_be_loaded_twice_and_each_one_has_a_light_of_its_own()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var (one, other) = (play.Scene.currentLevel.LoadLevelAsset<ZVCoffeeShop>(), play.Scene.currentLevel.LoadLevelAsset<ZVCoffeeShop>());
        one.TransitionToNight();
        play.RunTo(play.Now + 5);
        var names = new[] { one, other }.Select(static c => c.countertopBackground.GetComponent<SheetSprite>()!.sprite);
        Assert.Equal([Frame("CoffeeShop_CountertopBackground_Night"), Frame("CoffeeShop_CountertopBackground")], names);
    }

    /// <summary>
    /// The frame runs against the number: 0 gives frame 7 and 5 gives frame 2, both 7 minus the
    /// number. At night the same call acts on lights_night, which has a sheet of its own.
    /// </summary>
    [Fact]
    public void Levels_choose_the_lights_of_the_cafe()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var cafe = play.Scene.currentLevel.LoadLevelAsset<ZVCoffeeShop>();
        cafe.SetLights(0);
        play.RunTo(play.Now + 1);
        Assert.Equal(Frame("CoffeeShop_Lights", "7"), cafe.lights.GetComponent<SheetSprite>()!.sprite);
        cafe.SetNight(true);
        cafe.SetLights(5);
        play.RunTo(play.Now + 1);
        Assert.Equal(Frame("CoffeeShop_LightsNight", "2"), cafe.lights_night.GetComponent<SheetSprite>()!.sprite);
    }

    [Fact]
    public void Guests_leave_the_cafe_and_come_back()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var cafe = play.Scene.currentLevel.LoadLevelAsset<ZVCoffeeShop>();
        // Customers are counted from 1 and both ends belong to the range. From 2 to 9 reaches past
        // the four there are, and simply hides the second, third and fourth.
        cafe.ShowOrHideCustomers(2, 9, hide: true, 0.5f);
        play.RunTo(play.Now + 0.6);
        Assert.Equal([true, false, false, false], cafe.customers.Select(static c => c.gameObject.activeSelf));
        // A duration of 0 takes effect within the call, so no time passes before the check. Number
        // 3 is index 2, and it returns with customerAlpha as its opacity.
        cafe.ShowOrHideCustomers(3, 3, hide: false, 0);
        Assert.Equal((true, ZVCoffeeShop.customerAlpha), (cafe.customers[2].gameObject.activeSelf, cafe.customers[2].color.a));
    }

    [Fact]
    public void Doors_that_stand_as_they_should_do_not_move()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var ward = play.Scene.currentLevel.LoadLevelAsset<ZVSamuraiWard>();
        play.Scene.StartRoutine(ward.OpenDoors(opened: true, instant: true));
        Assert.Equal(Frame("SamuraiWard_BackgroundDoorsEmpty", "3"), ward.backgroundDoors.GetComponent<SheetSprite>()!.sprite);
        // The doors already stand open after the instant call, so asking again with the default
        // arguments must not start the animation.
        play.Scene.StartRoutine(ward.OpenDoors());
        Assert.False(ward.backgroundDoors.isPlaying);
        // The routine runs as far as its first wait when it is started, which is why isPlaying can
        // be checked without a frame in between.
        play.Scene.StartRoutine(ward.OpenDoors(opened: false));
        Assert.True(ward.backgroundDoors.isPlaying);
        play.RunTo(play.Now + 1);
        Assert.Equal(Frame("SamuraiWard_VaseSS", "3"), ward.vase.GetComponent<SheetSprite>()!.sprite);
    }

    /// <summary>
    /// There are 16 lights, numbered 0 to 15, and one is lit at a time. Stepping on from 15 wraps
    /// round to 0 and puts 15 out.
    /// </summary>
    [Fact]
    public void The_lights_of_Zadis_ward_take_turns()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var ward = play.Scene.currentLevel.LoadLevelAsset<ZVHoodieBoyWard>();
        ward.SetIncrementalLightCounter(15, turnOnLight: true);
        Assert.Equal([15], On());
        ward.IncrementLight(turnOnLight: true);
        Assert.Equal([0], On());
        // With showLights off, a request for light 3 lights nothing, and light 0 is dark as well.
        ward.showLights = false;
        ward.TurnOnLight(3);
        Assert.Empty(On());

        IEnumerable<int> On() => Enumerable.Range(0, 16).Where(i => ward.lights[i].activeSelf);
    }

    [Fact]
    public void The_scoreboard_counts_balls_strikes_and_points()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var stadium = play.Scene.currentLevel.LoadLevelAsset<ZVAthleteWard>();
        stadium.trackingScore = true;
        // The last two digits of 105
        for (var i = 0; i < 105; i++)
            stadium.AddScore(home: true);
        // Shown adds a power of two for each lit lamp of a digit. 119 is 1 + 2 + 4 + 16 + 32 + 64,
        // so just lamp 3 is dark; 107 is 1 + 2 + 8 + 32 + 64.
        Assert.Equal((119, 107), (Shown(11), Shown(12)));
        stadium.AddBall();
        stadium.AddBall();
        // The first three lamps count balls. Of the four after them, the first two are for strikes
        // and the next ones for outs.
        Assert.Equal([true, true, false], stadium.otherLights.Take(3).Select(static l => l.activeSelf));
        stadium.AddStrike();
        stadium.AddStrike();
        stadium.AddStrike();
        play.RunTo(play.Now + 2);
        // The third strike is an out, and its lamps go dark after they have blinked.
        Assert.Equal([false, false, true, false], stadium.otherLights.Skip(3).Select(static l => l.activeSelf));

        int Shown(int digit) => stadium.homeLights[digit].lights.Select(static (l, bit) => l.activeSelf ? 1 << bit : 0).Sum();
    }

    [Fact]
    public void The_other_team_that_lightning_shows_leaves_with_the_storm()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        room.ShowThemeBackgrounds(ZVTheme.StadiumStormy);
        room.StadiumLightning(showTeam: true);
        play.RunTo(play.Now + 1);
        Assert.True(room.athleteWard!.team.gameObject.activeSelf);
        // Both themes use the same athleteWard object, so the team has to be hidden during the
        // change itself; no frame runs before the check.
        room.ShowThemeBackgrounds(ZVTheme.Stadium);
        Assert.False(room.athleteWard.team.gameObject.activeSelf);
    }

    [Fact]
    public void The_desert_passes_by_both_ways_and_rows_bob_while_the_train_runs_by_day()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        room.ShowThemeBackgrounds(ZVTheme.TrainDay);
        var train = room.train!;
        // Away from the point at which the land begins again.
        play.RunTo(play.Now + 2);
        Assert.True(Moves(train.sandhills) < 0);
        train.xReversed = true;
        Assert.True(Moves(train.sandhills) > 0);
        train.xReversed = false;
        Assert.True(Moves(train.sandhills) < 0);
        Assert.True(Bobs());
        // On top of the height that a level gives the rows, at once or in waves.
        room.SetRowContainerY(-30);
        Assert.True(Bobs());
        // The bob is added to the level's height: with -30 set, the rows stay between -31 and -30.
        // With wavyRows on as well, they are found between 5 and 15.
        Assert.InRange(Height(), -31, -30);
        room.wavyRows = true;
        Assert.True(Bobs());
        Assert.InRange(Height(), 5, 15);
        room.wavyRows = false;
        train.SetNightMode(night: true);
        Assert.False(Bobs());
        train.SetNightMode(night: false);
        Assert.True(Bobs());
        // Stopping the train ends the bob as night does, and the container is then at 0, no longer
        // near the -30 set above.
        train.ToggleTrain(activeTrain: false);
        Assert.False(Bobs());
        Assert.Equal(0, Height());

        float Height() => room.rowContainer.position.Y;

        float Moves(Transform land)
        {
            // One frame passes first, so that a change of direction made just before is in force
            // when the distance over 0.4 seconds is measured.
            play.Frame();
            var before = land.x;
            play.RunTo(play.Now + 0.4);
            return land.x - before;
        }

        bool Bobs()
        {
            // Samples 40 frames and counts distinct heights, so a container at rest gives exactly
            // one.
            var heights = new HashSet<float>();
            for (var i = 0; i < 40; i++)
            {
                play.Frame();
                heights.Add(Height());
            }
            return heights.Count > 1;
        }
    }

    [Theory]
    [InlineData(LevelType.Cutscene, true)]
    [InlineData(LevelType.Regular, false)]
    public void Places_are_heard_where_nobody_has_to_press(LevelType type, bool heard)
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        play.Scene.currentLevel.levelType = type;
        var room = play.Scene.rooms[2];
        // Going through None checks that the sound stops with the place and starts again when the
        // place returns. After half a second it must already have reached a volume above 0.9.
        foreach (var theme in (ReadOnlySpan<ZVTheme>)[ZVTheme.HospitalWard, ZVTheme.None, ZVTheme.HospitalWard])
        {
            room.ShowThemeBackgrounds(theme);
            play.RunTo(play.Now + 0.5);
            var sounds = play.Scene.rooms[2].hospitalWard!.GetComponentsInChildren<ZVAmbienceAudioSource>();
            Assert.Equal(heard && theme != ZVTheme.None, sounds.Exists(static s => s.amb is { isPlaying: true, volume: > 0.9f }));
        }
        // Whatever the camera shows, the sound comes from both sides.
        Assert.All(Audio.Notes.Where(static n => n.Group == "AmbienceParent"), static n => Assert.Equal(0, n.Pan));
    }

    /// <summary>
    /// Both themes live in the same athleteWard object, so comparing the whole list of playing
    /// sources also proves that the other theme's sound is silent.
    /// </summary>
    [Theory]
    [InlineData(ZVTheme.AthleteWard, "sndAmbienceWard")]
    [InlineData(ZVTheme.Stadium, "sndCrowdAmbienceLoop")]
    public void The_stadium_and_the_gym_have_their_own_sounds(ZVTheme theme, string sound)
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        play.Scene.currentLevel.levelType = LevelType.Cutscene;
        play.Scene.rooms[0].ShowThemeBackgrounds(theme);
        play.RunTo(play.Now + 2);
        var ward = play.Scene.rooms[0].athleteWard!;
        var heard = ward.GetComponentsInChildren<ZVAmbienceAudioSource>().Where(static s => s.amb.isPlaying).Select(static s => s.name);
        Assert.Equal([sound], heard);
    }

    private static scrVfxControl Vfx => ZVBase.Vfx;

    private static Sprite Frame(string sheet, string? frame = null) => Resources.LoadSprite(PlaceBuilder.Folder + sheet, frame);

    /// <summary>
    /// Steps through four bytes per pixel and ignores the fourth. The match is exact, so a pixel
    /// where something is blended over the magenta does not count.
    /// </summary>
    private static int BarePixels(byte[] picture)
    {
        var count = 0;
        for (var i = 0; i < picture.Length; i += 4)
            if (picture[i] == 255 && picture[i + 1] == 0 && picture[i + 2] == 255)
                count++;
        return count;
    }
}
