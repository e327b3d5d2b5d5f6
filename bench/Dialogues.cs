using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>Measures the memory of frames in which a line of a dialogue is typed.</summary>
public static class Dialogues
{
    private const string Line =
        "Zir: <wave>Nine hundred</wave> <shake>metres</shake>. <speed=2>Of</speed> <pitch=1.2>corridor</pitch>, [2]and <bold>not one</bold> "
        + "chair! Mr. Zuda... <whisper>counted</whisper> them, twice a day, every day.";

    /// <summary>The panel and the portrait load their pictures when they are first drawn.</summary>
    private const int FirstFrames = 2;

    /// <summary>The line is typed for so long at least.</summary>
    private const int Frames = 330;

    /// <summary>Only tests list all sounds. After these, the list has room for those of the line without growing.</summary>
    private const int SoundsBefore = 260;
    private const int FramesUntilSoundsAreGone = 600;

    public static void Run()
    {
        // The level waits for its first press: no beat comes, so all memory that a frame takes is for the typing.
        using var play = new Play(Path.Combine(BuiltContent.Folder, "InternalLevels/BeatClassic/BeatClassic.zvlevel"), pictures: true);
        while (Audio.Notes.Count < SoundsBefore)
        {
            scrConductor.PlayFeedback(GameSoundType.Hand1PopSound);
            play.Frame();
        }
        for (var i = 0; i < FramesUntilSoundsAreGone; i++)
            play.Frame();
        ZVInk.mainDialogue!.RunFromText(Line, PanelSide.Bottom, PortraitSide.Left);
        for (var i = 0; i < FirstFrames; i++)
            play.Frame();
        var quiet = 0;
        for (var i = 0; i < Frames; i++)
        {
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            play.Frame();
            if (System.GC.GetAllocatedBytesForCurrentThread() == before)
                quiet++;
        }
        Figure.AtLeast("dialogue: frames of typing that take no memory", 100.0 * quiet / Frames, 100, "%");
    }
}
