/*
 * Builds small menu parts, some on a bare canvas and some in their own scene, and checks the text,
 * timing or clicks that come out. Most parts need a started scene before objects can be made and
 * frames can pass. The expected values follow from simple sums, such as a slider's value times
 * five stars or the delays of all slats.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The small parts that menus put on their objects.</summary>
public sealed class SmallPartsTests : MenuPlay
{
    [Fact]
    public void The_clock_has_twelve_hours_and_hides_its_colon_every_other_second()
    {
        Start(GC.SceneLogo);
        // Both hour 12 and hour 0 are written as 12. In an even second the colon is transparent
        // instead of missing, so the digits don't move.
        Assert.Equal("12<color=#00000000>:</color>05 pm", TimeDisplay.TextAt(new DateTime(2026, 1, 1, 12, 5, 2)));
        Assert.Equal("12:05 am", TimeDisplay.TextAt(new DateTime(2026, 1, 1, 0, 5, 3)));
    }

    /// <summary>
    /// The value times five is rounded to halves: 0.55 gives 2.75 and becomes 3. At 0.45 words take
    /// the place of a number, while 0 is a real vote.
    /// </summary>
    [Theory]
    [InlineData(0.5f, "2.5")]
    [InlineData(0.45f, "didn't vote")]
    [InlineData(0.55f, "3")]
    [InlineData(1, "5")]
    [InlineData(0, "0")]
    public void Stars_count_in_halves(float value, string stars)
    {
        Start(GC.SceneLogo);
        var canvas = Canvas.Make("Canvas").transform;
        var rating = new GameObject("Rating").AddComponent<StarSlider>();
        rating.slider = UI.Slider(canvas, "Slider", 0, 1, value);
        rating.stars = [.. Enumerable.Range(0, 5).Select(i => Image.Make(canvas, $"{i}"))];
        Assert.Equal(stars, rating.NumberOfStars);
    }

    [Fact]
    public void Feedback_needs_a_comment_and_is_given_once()
    {
        Start(GC.SceneMainMenu);
        var survey = Survey.Make(MenuStage.MakeCanvas(Menu, "Survey", order: 20).transform);
        Wait(0.1);
        // Nothing is sent without a comment. The placeholder points to the empty field instead,
        // and the button stays usable for the second try.
        Click(survey.sendButton);
        Assert.EndsWith("<- here", survey.commentsPlaceholder.text);
        survey.commentsInputField.text = "My foot taps";
        Click(survey.sendButton);
        Assert.False(survey.sendButton.interactable);
        Assert.Contains(Game.Lines, static line => line.Contains("difficulty: didn't vote, comments: My foot taps"));
    }

    [Fact]
    public void Bullets_reach_the_heart_on_the_beat()
    {
        Start(nameof(scnBulletShooter));
        var heart = GameObject.FindComponent<BulletShooter>()!.heart;
        for (var hit = 0; hit < 3; hit++)
        {
            // The flash must fade below 0.9 before the next hit is awaited, or the same flash
            // would be counted again. Before the first hit there may be nothing to fade.
            Assert.True(Game.Until(() => heart.flash < 0.9f, 2) || hit == 0);
            Assert.True(Game.Until(() => heart.flash > 0.99f, 8));
            var clock = scrConductor.instance!;
            // Song time divided by the length of a beat. A hit may be at most 0.05 beats away from
            // a whole number.
            var beats = (clock.audioPos - clock.startOfSong) / clock.crotchet;
            Assert.Equal(Math.Round(beats), beats, 0.05);
        }
    }

    [Fact]
    public void A_blind_opens_slat_by_slat_and_tells_when_the_last_has_gone()
    {
        Start(GC.SceneMainMenu);
        Wait(0.1);
        var blind = Menu.barTransition;
        var isOpen = false;
        blind.Hide(() => isOpen = true);
        // The last slat starts after all the others' delays and then needs its own duration. Ten
        // slats with a delay of 0.1 and a duration of 0.5 would take 1.4 seconds. The checks lie
        // 0.1 seconds before and after that moment.
        var seconds = (blind.bars.Count - 1) * blind.delayPerBar + blind.duration;
        Wait(seconds - 0.1);
        Assert.True(blind.bars[0].sizeDelta.X < 1);
        Assert.False(isOpen);
        Wait(0.2);
        Assert.True(isOpen);
    }

    [Fact]
    public void A_press_on_the_picture_of_an_interface_reaches_that_interface()
    {
        Start(GC.SceneLogo);
        var eye = new GameObject("Eye").AddComponent<Camera>();
        eye.target = new RenderTexture(352, 198);
        var inner = Canvas.Make("Inner", order: 100);
        inner.mode = CanvasMode.Camera;
        inner.camera = eye;
        var clicks = 0;
        var button = UI.Button(inner.transform, "Press", () => clicks++);
        // The button fills the right quarter and upper half of the inner picture, which is x from
        // 264 to 352 and y from 99 to 198.
        button.rectTransform.Put(TextAnchor.UpperRight, 0, 0, 88, 99);
        var outer = Canvas.Make("Outer");
        outer.referenceSize = new Vector2(352, 198);
        var monitor = RawImage.Make(outer.transform, "Monitor", eye.target);
        monitor.catchesPointer = false;
        // The picture covers the lower left quarter of the screen, so it shows the inner interface
        // at half its size.
        monitor.rectTransform.Put(TextAnchor.LowerLeft, 0, 0, 176, 99);
        monitor.gameObject.AddComponent<RedirectedGraphicRaycaster>(r => r.targetRaycaster = inner);
        Wait(0.1);

        ClickAt(0.9f, 0.8f);
        Assert.Equal(1, clicks);
        ClickAt(0.3f, 0.8f);
        // The button's own place on the screen means nothing.
        ClickAt(1.9f, 1.8f);
        Assert.Equal(1, clicks);

        // Takes a position as a fraction of the picture and halves it for the screen. 0.9 and 0.8
        // mean 316.8 and 158.4 inside, which is on the button, while 0.3 means 105.6 and misses
        // it. 1.9 and 1.8 lie outside the picture, near the screen's upper right corner.
        void ClickAt(float x, float y)
        {
            InputFeed.MouseMove(new Vector2(x * Screen.width, y * Screen.height) / 2);
            Game.Frame();
            InputFeed.MouseDown(0);
            Game.Frame();
            InputFeed.MouseUp(0);
            Game.Frame();
        }
    }

    [Theory]
    [InlineData(GC.SceneZirDesktop, "Press Escape to leave. ")]
    [InlineData(GC.SceneZodiriStacker, "A bed slides past once a beat. Press on the beat and it stays. Press Escape to leave. ")]
    public void The_key_for_help_tells_the_keys_of_this_scene(string scene, string help)
    {
        Start(GC.SceneMainMenu);
        Narration.ForceNarrationOn(feedback: false);
        Wait(1);
        // The flag is set in the menu, before the scene changes. The help must still be that of
        // the new scene.
        ZVInk.activeDialoguePresent = true;
        scnBase.GoToScene(scene);
        Wait(1);
        Press(Key.F1);
        Assert.Equal(help, Speech.Spoken[^1]);
    }

    [Fact]
    public void A_line_of_texts_goes_round()
    {
        Start(GC.SceneLogo);
        var line = Text.Make(Canvas.Make("Canvas").transform, "Line").gameObject.AddComponent<TextSwitch>();
        line.options = ["One", "Two", "mainMenu.quit"];
        Wait(0.1);
        // Left from the first text leads to the last, whose key is shown translated. Right from
        // there returns to index 0.
        line.LeftAction();
        Assert.Contains("Quit", line.GetComponent<Text>()!.text);
        line.RightAction();
        Assert.Equal(0, line.currentOption);
    }
}
