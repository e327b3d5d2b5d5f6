/*
 * Tests which texts reach the speech back end and in what order, and the adapters that hand them
 * to the speech tools of Linux, macOS and Windows. The first tests call Narration or press keys,
 * run frames where needed and read Speech.Spoken, the list of what has been said. The back end
 * there is the nested Voice, whose Busy flag tells whether a text is still being spoken. The tests
 * of the adapters go past Narration and use shell scripts or voice objects that record what they
 * are given.
 */
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Xunit;

namespace Zomvara.Game.Tests.Texts;

public sealed class NarrationTests : IDisposable
{
    /// <summary>
    /// Never becomes busy by itself: a test sets Busy to hold back the waiting texts, and Stop
    /// clears it.
    /// </summary>
    private sealed class Voice : ISpeechBackEnd
    {
        public bool Busy;

        public void Speak(string msg) { }

        public void Stop() => Busy = false;

        public bool IsSpeaking() => Busy;
    }

    private readonly TestFolder folder = new();
    private readonly Headless game;
    private readonly Voice voice = new();

    public NarrationTests()
    {
        game = folder.Play();
        Speech.backEnd = voice;
        game.Frame();
    }

    public void Dispose()
    {
        game.Dispose();
        folder.Dispose();
    }

    [Fact]
    public void MessagesWaitTheirTurnAndTheFocusInterrupts()
    {
        Narration.Say("One", NarrationCategory.Notification);
        Narration.Say("Two ...", NarrationCategory.Notification);
        // Notifications wait for the next frame, so nothing is said within the call.
        Assert.Empty(Speech.Spoken);
        game.Frame();
        Assert.Equal(["One. "], Speech.Spoken);
        // As long as the voice is busy, no waiting text is taken, however many frames pass.
        voice.Busy = true;
        game.Frames(3);
        Assert.Single(Speech.Spoken);
        voice.Busy = false;
        game.Frame();
        // The dots and the space at the end of "Two ..." are replaced by a single full stop.
        Assert.Equal(["One. ", "Two. "], Speech.Spoken);

        Narration.Say("Never heard", NarrationCategory.Notification);
        // A text of navigation drops the notification still waiting, which is why the count below
        // is 3 and not 4.
        Narration.Say("Focus", NarrationCategory.Navigation);
        game.Frames(3);
        Assert.Equal("Focus. ", Speech.Spoken[^1]);
        Assert.Equal(3, Speech.Spoken.Count);
        // F5 says the last text again and so adds a fourth entry.
        Press(Key.F5);
        Assert.Equal(4, Speech.Spoken.Count);
    }

    [Fact]
    public void AMenuTellsItsLengthAndTheFirstItemItsPlace()
    {
        // Set says nothing itself: name and length of the menu are put before the next text.
        Narration.Set("Menu", ElementType.VerticalMenu, 5);
        Narration.Say("Play!", NarrationCategory.Navigation, 1, -10, ElementType.Button);
        // Navigation is spoken within the call, without a frame in between.
        Assert.Equal("Menu, menu with 5 entries. Play!, button, 1 of 5. ", Speech.Spoken[^1]);
        Narration.Say("Quit", NarrationCategory.Navigation, 2, -10, ElementType.Button);
        // The second item gets neither the menu nor its place, though its number is passed.
        Assert.Equal("Quit, button. ", Speech.Spoken[^1]);
        // A menu with one entry is told by its name alone, without type and length.
        Narration.Set("Alone", ElementType.VerticalMenu, 1);
        Narration.Say("Loading ...", NarrationCategory.Navigation);
        Assert.Equal("Alone. Loading. ", Speech.Spoken[^1]);
    }

    [Fact]
    public void French_pauses_with_a_space_before_their_sign_are_not_added_to_others()
    {
        ZVString.ChangeLanguage(SystemLanguage.French, setLanguageForVoice: false);
        Narration.Say("Bonjour.", NarrationCategory.Navigation);
        Assert.Equal("Bonjour. ", Speech.Spoken[^1]);
    }

    [Fact]
    public void InstructionsNameTheKeys()
    {
        Narration.SetInstructions("Choose a file", NarrationActionName.ToSelect, NarrationActionName.ToNavigateVertical);
        Press(Key.F1);
        var ofScene = "Choose a file. Press Return to select, Press up arrow or down arrow to move up and down. ";
        Assert.Equal(ofScene, Speech.Spoken[^1]);
        // While a dialogue is open, its key is named before the instructions of the scene. These
        // stay stored and are said alone again afterwards.
        ZVInk.activeDialoguePresent = true;
        Press(Key.F1);
        Assert.Equal("Press Space to go on, " + ofScene, Speech.Spoken[^1]);
        ZVInk.activeDialoguePresent = false;
        Press(Key.F1);
        Assert.Equal(ofScene, Speech.Spoken[^1]);
        // Switching the narration off and on again must not lose the instructions.
        Press(Key.F8);
        Press(Key.F8);
        Press(Key.F1);
        Assert.Equal(ofScene, Speech.Spoken[^1]);
    }

    [Fact]
    public void SwitchedOffNothingIsGathered()
    {
        // F8 toggles the narration. Texts given while it is off are dropped rather than kept, so
        // after the second press only its own notice is spoken.
        Press(Key.F8);
        Assert.False(Persistence.GetNarration());
        for (var i = 0; i < 3; i++)
            Narration.Say("Unheard", NarrationCategory.Navigation);
        Press(Key.F8);
        game.Frame();
        Assert.Equal(["Narration is on. "], Speech.Spoken);
    }

    [Fact]
    public void F5RepeatsWhatWasHeardThoughADescriptionIsSwitchedOff()
    {
        Narration.Say("Heard", NarrationCategory.Navigation);
        Persistence.SetNarrateDescriptions(false);
        Narration.Say("Unheard", NarrationCategory.Description);
        // The description was refused, so the last text heard is repeated, not the last one given.
        Press(Key.F5);
        Assert.Equal(["Heard. ", "Heard. "], Speech.Spoken);
    }

    [Fact]
    public void EveryActionHasKeysAndATextForThem()
    {
        foreach (var name in Enum.GetValues<NarrationActionName>())
        {
            // Single fails for a missing action as well as for one listed twice.
            var action = Assert.Single(Narration.instance!.data.actions, a => a.actionName == name);
            Assert.DoesNotContain("no key", action.GetNarration());
        }
        foreach (var character in Enum.GetNames<Character>())
            Assert.DoesNotContain("no key", ZVString.Get($"enum.Character.{character}.short"));
    }

    /// <summary>A script takes the place of the speech command, and writes its arguments and its input to a file.</summary>
    [Fact]
    public void TheSpeechCommandGetsEachTextInOrder()
    {
        if (!OperatingSystem.IsLinux())
            return;
        var command = Path.Combine(folder.Path, "speak");
        var heard = Path.Combine(folder.Path, "heard");
        // A call with --version only reports success and writes nothing, so it doesn't count as a
        // text. Any other call adds a line with the arguments, a bar and the input.
        File.WriteAllText(command, $"#!/bin/sh\n[ \"$1\" = --version ] && exit 0\necho \"$*|$(cat)\" >> {heard}\n");
        File.SetUnixFileMode(command, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        LinuxTTS.command = command;
        var speaker = new GameObject("Speech").AddComponent<LinuxTTS>();
        // The leading !-! has to arrive broken up as "! -!", while quotes and $HOME must come
        // through unchanged, which shows that no shell expands them.
        speaker.Speak("!-!It's \"one\"; $HOME");
        // Rate 75 becomes -r 50 and volume 1 becomes -i -100. The first text was spoken with the
        // settings untouched and has neither option.
        Speech.rate = 75;
        Speech.volume = 1;
        speaker.Speak("zwei, três, 四");
        // The script runs in a process of its own, so its lines may come later. The limit turns a
        // missing line into a failed check instead of an endless wait.
        var until = DateTime.UtcNow.AddSeconds(10);
        while ((!File.Exists(heard) || File.ReadAllLines(heard).Length < 2) && DateTime.UtcNow < until)
            Thread.Sleep(10);
        Assert.Equal(["-e -P message|! -!It's \"one\"; $HOME", "-e -P message -r 50 -i -100|zwei, três, 四"], File.ReadAllLines(heard));
        speaker.gameObject.Destroy();
    }

    [Fact]
    public void TheSpeechCommandOfMacOSGetsRateAndVolumeButNoCommandsOfLevels()
    {
        if (OperatingSystem.IsWindows())
            return;
        var heard = Path.Combine(folder.Path, "heard");
        MacOSTTS.command = Path.Combine(folder.Path, "say");
        File.WriteAllText(MacOSTTS.command, $"#!/bin/sh\necho \"$*|$(cat)\" >> {heard}\n");
        File.SetUnixFileMode(MacOSTTS.command, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        var speaker = new GameObject("Speech").AddComponent<MacOSTTS>();
        speaker.Speak("one");
        // Lets the first script write its line before the settings change and the next text
        // follows.
        Wait();
        Speech.rate = 100;
        Speech.volume = 5;
        speaker.Speak("two [[slnc 60000]]");
        Wait();
        // Rate 100 becomes -r 350, and volume 5 becomes the command [[volm 0.5]] in front of the
        // text. Double brackets in the text itself are replaced by two spaces each, so "[[slnc
        // 60000]]" is read out and not obeyed as a pause.
        Assert.Equal(["|one", "-r 350|[[volm 0.5]] two   slnc 60000  "], File.ReadAllLines(heard));

        void Wait()
        {
            while (speaker.IsSpeaking())
            {
                Thread.Sleep(5);
                game.Frame();
            }
        }
    }

    /// <summary>A voice of Windows on a computer without a sound device.</summary>
    public sealed class BrokenVoice
    {
        /// <summary>
        /// Set just before the exception, so that a test can wait until Speak has really been
        /// reached.
        /// </summary>
        public ManualResetEventSlim Asked { get; } = new();
        public object Status => throw new COMException("no status");

        public void Speak(string text, int flags)
        {
            Asked.Set();
            throw new COMException("no device");
        }
    }

    [Fact]
    public void ABrokenVoiceOfWindowsCostsOneLineInTheLog()
    {
        var voice = new BrokenVoice();
        WindowsTTS.spVoice = voice;
        WindowsTTS.Ask("one", 0);
        Assert.True(voice.Asked.Wait(TimeSpan.FromSeconds(10)));
        // Status throws as well, and a voice that cannot tell its state must count as silent.
        Assert.False(WindowsTTS.IsVoiceSpeaking());
        WindowsTTS.Ask("two", 0);
        // The failure may be logged after Ask has returned, so the line is waited for before it is
        // counted.
        Assert.True(SpinWait.SpinUntil(() => game.Lines.Any(l => l.Contains("voice of Windows")), TimeSpan.FromSeconds(10)));
        Assert.Single(game.Lines, l => l.Contains("voice of Windows"));
    }

    /// <summary>A voice that takes its time to stop.</summary>
    public sealed class SlowVoice
    {
        /// <summary>
        /// Take blocks until a text has arrived, so the test needs no waiting of its own.
        /// </summary>
        public BlockingCollection<string> Heard { get; } = [];

        public void Speak(string text, int flags)
        {
            if (text == "")
                Thread.Sleep(100);
            // Noted only after the delay, so a next text that did not wait for the stop would come
            // first in the list.
            Heard.Add(text);
        }
    }

    [Fact]
    public void TheVoiceOfWindowsStopsBeforeItSpeaksTheNextText()
    {
        var voice = new SlowVoice();
        WindowsTTS.spVoice = voice;
        WindowsTTS.Ask("", 0);
        WindowsTTS.Ask("one", 0);
        Assert.Equal(["", "one"], [voice.Heard.Take(), voice.Heard.Take()]);
    }

    /// <summary>
    /// One frame passes with the key down and one with it up again, so that two calls with the same
    /// key count as two presses.
    /// </summary>
    private void Press(Key key)
    {
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
        game.Frame();
    }
}
