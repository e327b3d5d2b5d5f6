/*
 * Runs single lines of level script through CustomMethodCall and checks the variable that changes
 * or the complaint in the log. The tests of calls open a headless Play, build the call against its
 * currentLevel or against OwnLevel, call Run, and then read GetVariable, the fields or Complaints.
 * A test by reflection needs no game: it holds the members marked with LevelCall to types and
 * names that a line can express. The last test moves the clock instead and measures a smooth
 * scroll in beats.
 */
using System.Reflection;
using Xunit;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>What level files call by name.</summary>
public class LevelCallsTests
{
    /// <summary>
    /// Besides enums, the only types that a marked parameter or field may have.
    /// Marked_members_take_what_level_files_can_write fails for any other.
    /// </summary>
    private static readonly Type[] writable = [typeof(bool), typeof(int), typeof(float), typeof(string)];

    /// <summary>
    /// The level has one row, number 0, so a call for row 99 finds nothing. Play waits here until
    /// the level is loaded but doesn't start it; a test that needs the time of the first bar calls
    /// Begin itself.
    /// </summary>
    private static Play Open() =>
        new(
            LevelTexts.Write(
                67,
                rows: "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }"
            )
        );

    /// <summary>
    /// Cases that read f9 or numPerfectHits watch a variable that the line doesn't set, so they
    /// only show that the call passes without a complaint. In "i0 + 1 / 4", i0 is 0 and the
    /// division comes first and keeps its fraction: 0.25. In "7 / 2" the 3.5 is rounded to the
    /// whole number 4, so f4 changes. A duration of 0 sets the value at once, as no frame runs
    /// before the check.
    /// </summary>
    [Theory]
    [InlineData("i0 = 3", "i0", "3")]
    [InlineData("level.f1=2 + 3", "f1", "5")]
    [InlineData("b2 = i0 < 1", "b2", "True")]
    [InlineData("i0++", "i0", "1")]
    [InlineData("f3--", "f3", "-1")]
    [InlineData("customGameoverHeader = str:gone", "customGameoverHeader", "gone")]
    [InlineData("SetRankMargin(str:a, 7 + i0)", "f9", "0")]
    [InlineData("SetRankMargin(str:a, 2 * (i0 + 1))", "f9", "0")]
    [InlineData("TweenFloat(3, 2, 0, \"Linear\")", "f3", "2")]
    [InlineData("TweenFloat(10, 2, 0, \"Linear\")", "f9", "0")]
    [InlineData("room2.wavyRowsAmplitude = 4.5", "f9", "0")]
    [InlineData("room[0].SetVignetteAlpha(0.5)", "f9", "0")]
    [InlineData("vfx.ShakeCam(3, 4, 0)", "f9", "0")]
    [InlineData("TweenFloat(3, i0 + 1 / 4, 0, str:Linear)", "f3", "0.25")]
    [InlineData("TweenFloat(7 / 2, 1, 0, str:Linear)", "f4", "1")]
    [InlineData("IgnoreInput(!b0)", "numPerfectHits", "0")]
    [InlineData("StopAllBeats( )", "numPerfectHits", "0")]
    [InlineData("IgnoreInput(untrue)", "numPerfectHits", "0")]
    public void A_line_changes_or_calls_what_it_names(string line, string variable, string expected)
    {
        using var play = Open();
        new CustomMethodCall(line, play.Scene.currentLevel).Run();
        // Interpolation turns bool, numbers and strings into text, so one expected string serves
        // for all of them.
        Assert.Equal(expected, $"{play.Scene.currentLevel.GetVariable(variable)}");
        Assert.Empty(play.Complaints);
    }

    /// <summary>
    /// The second value is a part of the message. "str:linear" fails because names of an Ease are
    /// case-sensitive, and the very long numbers exceed the range of float, so they wouldn't be
    /// finite.
    /// </summary>
    [Theory]
    [InlineData("nothingLikeThis(1)", "Method nothingLikeThis(1) doesn't exist")]
    [InlineData("room5.SetVignette(true)", "doesn't exist")]
    // Inherited from the engine, or public for others.
    [InlineData("game.Destroy()", "doesn't exist")]
    [InlineData("GetType()", "doesn't exist")]
    [InlineData("data = str:x", "doesn't exist")]
    [InlineData("vfx.SetFullscreen(true)", "SetFullscreen is refused")]
    [InlineData("room1.index = 3", "index is refused")]
    [InlineData("SetShadowRow(0, 17)", "there is nothing with this number")]
    [InlineData("UnsetShadowRow(0, -5)", "there is nothing with this number")]
    // Texts could bring functions of .NET with them.
    [InlineData("i0 = levelHash", "\"levelHash\" is no number")]
    [InlineData("SetRowLength(0)", "SetRowLength takes 2 values, not 1")]
    [InlineData("SetRowLength(0, str:x)", "SetRowLength cannot take x")]
    [InlineData("room1.SetRowContainerX(99999999999999999999999999999999999999999.5)", "SetRowContainerX needs a finite number")]
    [InlineData("room1.wavyRowsAmplitude = 99999999999999999999999999999999999999999.5", "wavyRowsAmplitude needs a finite number")]
    [InlineData("TweenFloat(1, 2, 3, str:linear)", "there is no Ease \"linear\"")]
    [InlineData("SetRowLength(99, 3)", "there is nothing with this number. The first row has the number 0 (bar 3)")]
    [InlineData("i0 = 1 +", "ERROR decoding 1 +")]
    [InlineData("GoToLevel(str:../secret.zvlevel)", "There is no level")]
    public void The_log_tells_why_a_line_did_nothing(string line, string complaint)
    {
        using var play = Open();
        // The third argument says where the line stands; it comes back in the message for row 99
        // as "(bar 3)".
        var call = new CustomMethodCall(line, play.Scene.currentLevel, "bar 3");
        call.Run();
        // A second run of the same object has to get through without an exception too. The check
        // reads the first complaint alone, so it holds whether or not the second run logs again.
        call.Run();
        Assert.Contains(complaint, play.Complaints.First());
    }

    [Fact]
    public void A_level_calls_its_own_class_and_its_marked_members_alone()
    {
        using var play = Open();
        // The calls go to this object and not to the level that play loaded; play is here for its
        // log.
        var level = new OwnLevel();
        foreach (
            var line in (string[])
                [
                    "level.Open(3, str:left)",
                    "doors++",
                    "Hit()",
                    "Unmarked()",
                    "secret = 1",
                    "PlayBeepAnimations(0, 1.0)",
                    "failedLevel = true",
                ]
        )
            new CustomMethodCall(line, level).Run();
        // Both Unmarked() and "secret = 1" would make secret 1, so 0 proves that neither got
        // through.
        Assert.Equal((3, "left", 1, 0, 1f, false), (level.opened, level.side, level.doors, level.secret, level.counted, level.failedLevel));
        Assert.Equal(
            [
                "Warning: CallCustomMethod: Method Unmarked() doesn't exist",
                "Warning: CallCustomMethod: Method secret = 1 doesn't exist",
                "Warning: CallCustomMethod: failedLevel is refused to level files",
            ],
            play.Complaints
        );
    }

    /// <summary>Every kind of value that a marked member takes can be written in a level file, and its name means one member.</summary>
    [Fact]
    public void Marked_members_take_what_level_files_can_write()
    {
        // Searches the assembly of LevelBase, so OwnLevel, which belongs to the tests, is not
        // among them.
        var owners = typeof(LevelBase).Assembly.GetTypes().Where(static t => t.IsSubclassOf(typeof(LevelBase)));
        foreach (var owner in (Type[])[typeof(LevelBase), typeof(scrVfxControl), typeof(ZVRoom), .. owners])
        {
            // GetMembers gives public members, inherited ones included, and IsDefined also finds a
            // mark on the method that an override replaces.
            var marked = owner.GetMembers().Where(static m => Attribute.IsDefined(m, typeof(LevelCallAttribute))).ToArray();
            var values = marked.OfType<MethodInfo>().SelectMany(m => m.GetParameters().Select(p => (m.Name, p.ParameterType)));
            var fields = marked.OfType<FieldInfo>().Select(static f => (f.Name, f.FieldType));
            Assert.DoesNotContain(values.Concat(fields), static v => !v.Item2.IsEnum && !writable.Contains(v.Item2));
            // A line finds a member by its name alone. Two marked overloads would put their name
            // in the list twice, Distinct would drop one, and the lists would differ.
            Assert.Equal(marked.Select(static m => m.Name).Distinct(), marked.Select(static m => m.Name));
        }
    }

    public sealed class OwnLevel : LevelBase
    {
        [LevelCall]
        public int doors;
        /// <summary>
        /// Public but without the mark, so that access from C# alone isn't enough for a level file.
        /// </summary>
        public int secret;
        public int opened;
        public string side = "";
        public float counted;

        [LevelCall]
        public void Open(int count, string where)
        {
            opened = count;
            side = where;
        }

        public void Unmarked() => secret++;

        /// <summary>Takes the mark from the method that it overrides.</summary>
        public override void PlayBeepAnimations(int beep, float beepPeriod) => counted = beepPeriod;
    }

    [Theory]
    [InlineData(2)]
    [InlineData(7)]
    public void The_ward_takes_as_many_beats_as_the_level_says(int beat)
    {
        // Begin sets the start of the first bar, from which RunTo and Now count.
        using var play = Open().Begin();
        var clock = play.Clock;
        var room = play.Scene.rooms[0];
        room.ShowThemeBackgrounds(ZVTheme.HospitalWard);
        play.RunTo(beat * clock.crotchet);
        room.SetWardScrollOffsetSmooth(100, 4, 1, 1);
        // The scroll is measured from the time really reached, so the result doesn't depend on the
        // beat where it begins.
        var start = play.Now;
        play.RunTo(start + 3.8 * clock.crotchet);
        // After 3.8 of 4 beats an even scroll to 100 stands at 95. The range rejects one that
        // jumps or ends early.
        Assert.InRange(room.hospitalWard!.scrollOffsetX, 90, 99.9);
        // The extra tenth of a beat lets a frame pass after the end, so the value must be exactly
        // 100.
        play.RunTo(start + 4.1 * clock.crotchet);
        Assert.Equal(100, room.hospitalWard.scrollOffsetX);
    }
}
