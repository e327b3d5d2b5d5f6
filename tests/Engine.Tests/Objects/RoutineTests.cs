/*
 * Checks when a routine, an iterator of waits that a component starts, goes on, ends or fails. The
 * tests make an empty headless game, add a Host to an object, start local iterators through it and
 * then step the frames by hand. The iterators write to captured local variables, so counters,
 * frame numbers and flags tell how far they came.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class RoutineTests
{
    private sealed class Host : Component
    {
        /// <summary>
        /// Runs within the component's own frame step, so a test can start routines in the middle
        /// of a frame. Null means that the step does nothing.
        /// </summary>
        public Action? frame;

        protected override void OnFrame() => frame?.Invoke();
    }

    [Fact]
    public void A_routine_runs_at_once_up_to_its_first_wait_and_then_once_a_frame()
    {
        using var game = Headless.Empty();
        var steps = 0;
        var host = new GameObject("host").AddComponent<Host>();

        var routine = host.StartRoutine(Count());

        // StartRoutine itself has run the iterator up to its first yield, before any frame. Two
        // waits then need two frames, and the routine is done as soon as the third step returns.
        Assert.Equal(1, steps);
        game.Frame();
        Assert.Equal(2, steps);
        game.Frame();
        Assert.Equal(3, steps);
        Assert.True(routine.isDone);

        IEnumerator<Wait> Count()
        {
            steps++;
            yield return Wait.Frame;
            steps++;
            yield return Wait.Frame;
            steps++;
        }
    }

    [Fact]
    public void Every_wait_ends_when_it_should()
    {
        // Frames last 0.05 seconds and time runs at half speed, so game time gains 0.025 a frame.
        // The wait of 0.2 game seconds thus ends in frame 8, and the wait of 0.1 real seconds in
        // frame 2.
        using var game = Headless.Empty();
        var host = new GameObject("host").AddComponent<Host>();
        var ended = new Dictionary<string, int>();
        var open = false;
        var task = new TaskCompletionSource();
        Start("seconds", Wait.Seconds(.2));
        Start("real", Wait.RealSeconds(.1));
        Start("until", Wait.Until(() => open));
        Start("tween", Wait.For(Tween.Call(.1f, () => { }, new() { unscaled = true })));
        // The inner routine is started first, as an argument, and the outer one waits for it. Both
        // end in frame 2, so a waiter loses no frame.
        Start("routine", Wait.For(host.StartRoutine(After(Wait.RealSeconds(.1), "inner"))));
        Start("task", Wait.For(Task.CompletedTask));
        Start("end", Wait.FrameEnd);
        // Set after the waits have begun, and still the wait in game seconds takes 8 frames
        // instead of 4. The scale counts while a wait runs, not when it is made.
        Time.timeScale = .5f;

        for (var frame = 1; frame <= 10; frame++)
        {
            // The condition holds in frame 7 alone, so a wait that looked at it a frame late would
            // never end.
            open = frame == 7;
            game.Frame(.05);
        }

        Assert.Equal(1, ended["end"]);
        Assert.Equal(1, ended["task"]);
        Assert.Equal(2, ended["real"]);
        // The unscaled tween lasts two frames, and its waiter goes on in the one after.
        Assert.Equal(3, ended["tween"]);
        Assert.Equal(2, ended["routine"]);
        Assert.Equal(7, ended["until"]);
        Assert.Equal(8, ended["seconds"]);

        void Start(string what, Wait wait) => host.StartRoutine(After(wait, what));

        IEnumerator<Wait> After(Wait wait, string what)
        {
            yield return wait;
            ended[what] = Time.frameCount;
        }
    }

    [Fact]
    public void A_routine_ends_with_its_object_but_not_with_its_component()
    {
        using var game = Headless.Empty();
        var host = new GameObject("host").AddComponent<Host>();
        var closed = false;
        var steps = 0;
        var routine = host.StartRoutine(Forever());

        // Disabling the component doesn't stop the routine: the frame takes steps from 1 to 2.
        // Only the inactive object ends it, so the next frame adds nothing.
        host.enabled = false;
        game.Frame();
        Assert.Equal(2, steps);
        host.gameObject.SetActive(false);
        game.Frame();

        Assert.Equal(2, steps);
        Assert.True(routine.isDone);
        // The finally block of an iterator that is left at a yield runs only when the iterator is
        // disposed, so this proves that ending a routine disposes it.
        Assert.True(closed);

        IEnumerator<Wait> Forever()
        {
            try
            {
                while (true)
                {
                    steps++;
                    yield return Wait.Frame;
                }
            }
            finally
            {
                closed = true;
            }
        }
    }

    [Fact]
    public void A_failure_ends_one_routine_and_its_waiter_learns_of_it()
    {
        using var game = Headless.Empty();
        var host = new GameObject("host").AddComponent<Host>();
        Exception? learned = null;
        host.StartRoutine(Outer());

        // Inner throws in the first frame. The second leaves time for Outer to go on, whose wait
        // must end although the routine it waits for failed.
        game.Frames(2);

        Assert.Equal("broken", learned?.Message);
        Assert.Contains(game.Lines, l => l.Contains("broken"));

        IEnumerator<Wait> Outer()
        {
            var inner = host.StartRoutine(Inner());
            yield return Wait.For(inner);
            // The exception isn't thrown into the waiter. It must ask the routine for its error.
            learned = inner.error;
        }

        static IEnumerator<Wait> Inner()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("broken");
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_ends_the_own_host_before_the_first_wait_goes_no_further(bool destroy)
    {
        using var game = Headless.Empty();
        var host = new GameObject("host").AddComponent<Host>();
        var steps = 0;
        var closed = false;

        var routine = host.StartRoutine(Leave());
        game.Frames(2);

        // C# code can't be stopped between two yields, so the first steps++ still runs after the
        // host is gone. At the yield the routine is closed, and two frames don't bring the second
        // steps++.
        Assert.Equal((1, true, true), (steps, closed, routine.isDone));

        IEnumerator<Wait> Leave()
        {
            try
            {
                if (destroy)
                    host.gameObject.Destroy();
                else
                    host.gameObject.SetActive(false);
                steps++;
                yield return Wait.Frame;
                steps++;
            }
            finally
            {
                closed = true;
            }
        }
    }

    [Fact]
    public void A_wait_that_fails_or_was_never_a_time_holds_up_nobody()
    {
        using var game = Headless.Empty();
        var host = new GameObject("host").AddComponent<Host>();
        var ended = 0;
        // The condition throws while the routine waits. That must end this routine with the error
        // and leave the others running.
        var broken = host.StartRoutine(After(Wait.Until(() => throw new InvalidOperationException("no answer"))));
        var nobody = host.StartRoutine(After(Wait.For((Tween)null!)));
        host.StartRoutine(After(Wait.Seconds(double.NaN)));
        host.StartRoutine(After(Wait.Frame));

        game.Frame();

        // The two that end are the wait for NaN seconds, which must not last forever, and the
        // plain wait for a frame. The failed condition and the missing tween end their routines
        // before ended++.
        Assert.Equal(2, ended);
        Assert.Equal("no answer", broken.error?.Message);
        Assert.NotNull(nobody.error);

        IEnumerator<Wait> After(Wait wait)
        {
            yield return wait;
            ended++;
        }
    }

    [Fact]
    public void What_a_frame_step_starts_goes_on_in_the_next_frame()
    {
        using var game = Headless.Empty();
        var host = new GameObject("host").AddComponent<Host>();
        var ended = new List<int>();
        host.frame = () =>
        {
            // Cleared first, so that the second frame starts no further routines.
            host.frame = null;
            foreach (var wait in new[] { Wait.FrameEnd, Wait.Frame, Wait.Seconds(0), Wait.Until(() => true) })
                host.StartRoutine(After(wait));
        };
        game.Frame();
        // Only the wait for the frame's end is over in the frame that began it. Zero seconds and a
        // condition that already holds still take until frame 2, like Wait.Frame.
        Assert.Equal([1], ended);
        game.Frame();
        Assert.Equal([1, 2, 2, 2], ended);

        IEnumerator<Wait> After(Wait wait)
        {
            yield return wait;
            ended.Add(Time.frameCount);
        }
    }
}
