/*
 * Pins down the order in which components wake, start, run and go, and what becomes of objects,
 * tweens and scenes when hooks interfere. Teller and Hooks report to the shared list "told", which
 * the constructor clears before each test; many tests clear it again to leave out the waking.
 * Hooks also runs an action that the test passes in, so that a test can destroy, move or create
 * things in the middle of a step. Changes of scene by Load, LoadBeside and Unload are followed by
 * a frame before their result is checked, whereas LoadNow acts at once.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class LifeCycleTests
{
    /// <summary>
    /// Static, so that components can write to it without knowing the test. This holds because
    /// xunit runs the tests of one class one after the other.
    /// </summary>
    private static readonly List<string> told = [];

    private class Teller : Component
    {
        public int Order;
        protected override int FrameOrder => Order;

        protected override void OnCreate()
        {
            base.OnCreate();
            told.Add($"{name} create");
        }

        protected override void OnEnable()
        {
            base.OnEnable();
            told.Add($"{name} enable");
        }

        protected override void OnStart()
        {
            base.OnStart();
            told.Add($"{name} start");
        }

        protected override void OnFrame()
        {
            base.OnFrame();
            told.Add($"{name} frame");
        }

        protected override void OnDisable()
        {
            base.OnDisable();
            told.Add($"{name} disable");
        }

        protected override void OnDestroy()
        {
            base.OnDestroy();
            told.Add($"{name} destroy");
        }
    }

    private sealed class Thrower : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("bang");
    }

    /// <summary>
    /// xunit calls this before each test, so nothing is left over from the one before.
    /// </summary>
    public LifeCycleTests() => told.Clear();

    [Fact]
    public void A_template_wakes_as_a_whole_before_it_is_handed_over()
    {
        using var game = Headless.Empty();
        var template = new Template(
            "bed",
            bed =>
            {
                bed.AddComponent<Teller>().name = "bed";
                new GameObject("pillow", bed.transform).AddComponent<Teller>();
                // Switched off before it gets its component, so it is neither created nor enabled
                // with the others. Both happen when it is first switched on.
                var hidden = new GameObject("cat", bed.transform);
                hidden.SetActive(false);
                hidden.AddComponent<Teller>();
                Assert.Empty(told);
            }
        );

        var made = template.Make();

        // Nothing wakes while the template is being built. Then the whole tree is created before
        // any of it is enabled, so OnEnable can rely on the OnCreate of its neighbours.
        Assert.Equal(["bed create", "pillow create", "bed enable", "pillow enable"], told);
        told.Clear();
        made.transform.Find("cat")!.gameObject.SetActive(true);
        Assert.Equal(["cat create", "cat enable"], told);
    }

    [Fact]
    public void Steps_run_by_order_then_age_and_starts_come_first()
    {
        using var game = Headless.Empty();
        // The order is set in the action passed to AddComponent, which runs before the component
        // wakes. Without an order it is 0, between -100 and 5.
        new GameObject("late").AddComponent<Teller>(t => t.Order = 5);
        new GameObject("plain").AddComponent<Teller>();
        new GameObject("early").AddComponent<Teller>(t => t.Order = -100);
        told.Clear();

        game.Frame();

        // All starts come before the first frame step, so the early component's OnFrame already
        // finds the late one started.
        Assert.Equal(["early start", "plain start", "late start", "early frame", "plain frame", "late frame"], told);
    }

    [Fact]
    public void What_is_destroyed_is_off_at_once()
    {
        using var game = Headless.Empty();
        var parent = new GameObject("parent");
        var child = new GameObject("child", parent.transform).AddComponent<Teller>();
        game.Frame();
        told.Clear();

        // Destroying the parent tells the child within this call and not at the end of the frame.
        // The frame below must add nothing to the two entries.
        parent.Destroy();

        Assert.Equal(["child disable", "child destroy"], told);
        // Exists can be asked of a destroyed object, whose C# reference isn't null.
        Assert.False(child.Exists());
        Assert.Null(GameObject.Find("child"));
        game.Frame();
        Assert.Equal(2, told.Count);
    }

    /// <summary>
    /// Notes its name when it is created and then runs the action given for each step. The actions
    /// are set inside AddComponent, so they are in place before OnCreate.
    /// </summary>
    private sealed class Hooks : Component
    {
        public Action<Hooks>? create;
        public Action<Hooks>? enable;
        public Action<Hooks>? disable;
        public Action<Hooks>? destroy;
        public Action<Hooks>? focus;

        protected override void OnCreate()
        {
            base.OnCreate();
            told.Add(name);
            create?.Invoke(this);
        }

        protected override void OnEnable()
        {
            base.OnEnable();
            enable?.Invoke(this);
        }

        protected override void OnDisable()
        {
            base.OnDisable();
            disable?.Invoke(this);
        }

        protected override void OnDestroy()
        {
            base.OnDestroy();
            destroy?.Invoke(this);
        }

        protected override void OnApplicationFocus(bool focused) => focus?.Invoke(this);
    }

    [Fact]
    public void Who_leaves_while_its_tree_wakes_keeps_nobody_asleep()
    {
        using var game = Headless.Empty();
        new Template(
            "ward",
            ward =>
            {
                // Three ways to leave while the tree is waking: the whole object is destroyed, the
                // object moves out of the tree, or only the component goes. The Teller beside the
                // last one must still be created and enabled.
                new GameObject("gone", ward.transform).AddComponent<Hooks>(h => h.create = h => h.gameObject.Destroy());
                new GameObject("moved", ward.transform).AddComponent<Hooks>(h => h.enable = h => h.transform.SetParent(null));
                var last = new GameObject("last", ward.transform);
                last.AddComponent<Hooks>(h => h.create = h => h.Destroy());
                last.AddComponent<Teller>();
            }
        ).Make();
        Assert.Equal(["gone", "moved", "last", "last create", "last enable"], told);
    }

    [Fact]
    public void What_hooks_do_while_they_are_destroyed_leaves_nothing_behind()
    {
        using var game = Headless.Empty();
        var parent = new GameObject("parent");
        GameObject? late = null;
        new GameObject("child", parent.transform).AddComponent<Hooks>(h =>
            h.destroy = h =>
            {
                // The hook adds a child to an object that is just being destroyed and then moves
                // that object out of its parent. Both have to go all the same, and neither may
                // stay behind as a root.
                late = new GameObject("late", h.transform);
                h.transform.SetParent(null);
            }
        );
        parent.Destroy();
        Assert.False(late.Exists());
        Assert.Empty(Scenes.Active.Roots);

        // Its end makes a new object with the same hook, so clearing the scene until nothing is
        // left would never finish. LoadNow has to return nevertheless and leave no root behind.
        MakeAnother();
        Scenes.LoadNow("Empty");
        Assert.Empty(Scenes.Active.Roots);

        static void MakeAnother() => new GameObject("phoenix").AddComponent<Hooks>(h => h.destroy = _ => MakeAnother());
    }

    [Fact]
    public void Who_is_being_destroyed_cannot_be_found_woken_or_destroyed_again()
    {
        using var game = Headless.Empty();
        var (ends, wakes) = (0, 0);
        GameObject? found = null;
        var ward = new GameObject("ward");
        var bed = new GameObject("bed", ward.transform).AddComponent<Hooks>(h =>
        {
            h.enable = _ => wakes++;
            // Tries to wake and to destroy again what is already on its way out. The counts show
            // that neither has an effect: one waking from the beginning and one end.
            h.disable = h =>
            {
                h.enabled = false;
                h.enabled = true;
                h.gameObject.Destroy();
                h.Destroy();
            };
            h.destroy = _ =>
            {
                ends++;
                // Asks while the tree is being destroyed. Neither the parent nor the object itself
                // may be found, so "found" stays null.
                found = GameObject.FindAny("ward") ?? GameObject.FindAny("bed");
            };
        });
        ward.Destroy();
        Assert.Equal((1, 1, null), (ends, wakes, found));
        Assert.False(bed.isActiveAndEnabled);
    }

    [Fact]
    public void An_exception_costs_one_step_and_never_the_frame()
    {
        using var game = Headless.Empty();
        new GameObject("bad").AddComponent<Thrower>();
        new GameObject("good").AddComponent<Teller>();

        game.Frames(2);

        // The throwing component is older and runs first, yet the good one gets its step in both
        // frames. The log names the component, its object and the message each time.
        Assert.Equal(2, told.Count(t => t == "good frame"));
        Assert.Equal(2, game.Lines.Count(l => l.Contains("Thrower on bad") && l.Contains("bang")));
    }

    [Fact]
    public void Switching_on_and_off_within_a_frame_keeps_one_step_a_frame()
    {
        using var game = Headless.Empty();
        var teller = new GameObject("a").AddComponent<Teller>();
        game.Frame();
        // Off and on again before the next frame could enter the component twice or start it anew.
        // One entry shows that neither happens.
        teller.gameObject.SetActive(false);
        teller.gameObject.SetActive(true);
        told.Clear();

        game.Frame();

        Assert.Equal(["a frame"], told);
    }

    [Fact]
    public void A_scene_takes_its_objects_along_and_leaves_the_surviving()
    {
        using var game = Headless.Empty();
        Scenes.Register("Ward", () => new GameObject("ward").AddComponent<Teller>());
        var kept = new GameObject("kept");
        kept.SurviveSceneLoads();
        var old = new GameObject("old");

        // Load only asks for the change: the old object lives until the next frame, and then all
        // but the surviving one are gone.
        Scenes.Load("Ward");
        Assert.True(old.Exists());
        game.Frame();

        Assert.False(old.Exists());
        Assert.True(kept.Exists());
        Assert.Equal("Ward", Scenes.Active.name);
        Assert.Equal("Ward", GameObject.Find("ward")!.scene.name);
        // The same scene can be loaded a second time beside itself, which gives two Tellers. Its
        // scene is read only after the frame that loads it, and unloading it leaves the first one
        // alone.
        var beside = Scenes.LoadBeside("Ward");
        game.Frame();
        Assert.Equal(2, GameObject.FindComponents<Teller>().Count);
        Scenes.Unload(beside.scene!);
        game.Frame();
        Assert.Single(GameObject.FindComponents<Teller>());
    }

    [Fact]
    public void A_scene_wakes_as_a_whole()
    {
        using var game = Headless.Empty();
        GameObject? found = null;
        Scenes.Register(
            "Ward",
            () =>
            {
                new GameObject("first").AddComponent<Hooks>(h =>
                {
                    // Looks for an object that is built after this one. It is found because the
                    // whole scene is built before the first OnCreate runs.
                    h.create = _ => found = GameObject.Find("second");
                    h.enable = _ => told.Add("first enable");
                });
                new GameObject("second").AddComponent<Teller>();
            }
        );
        Scenes.LoadNow("Ward");
        Assert.NotNull(found);
        // As with a template, all are created before the first is enabled. "first" comes from the
        // Hooks component, which notes only its name.
        Assert.Equal(["first", "second create", "first enable", "second enable"], told);
    }

    [Fact]
    public void A_scene_beside_another_goes_without_a_trace()
    {
        using var game = Headless.Empty();
        var mine = new GameObject("mine").transform;
        Tween? flash = null;
        GameObject? spark = null;
        Scenes.Register(
            "Ward",
            () =>
                new GameObject("ward").AddComponent<Hooks>(h =>
                    h.create = _ =>
                    {
                        // A tween started by a component of the scene ends with the scene, so
                        // "late" is never told. The one with an id outlives it.
                        Tween.Call(.2f, () => told.Add("late"));
                        Tween.Call(.2f, () => told.Add("kept"), new() { id = "keep" });
                        // Moves an object of the other scene. It must not stop halfway when this
                        // scene goes: in the end x is 5 and the tween is over.
                        flash = mine.TweenLocalX(5, .1f);
                        Tween.Call(1, () => { });
                        // Makes an object from within a tween, in a later frame. It has to belong
                        // to the scene that started the tween, not to the active one, so that it
                        // goes with it.
                        Tween.Run(1, k => spark ??= k > .02f ? new GameObject("spark") : null);
                    }
                )
        );
        Tween.Call(.1f, () => told.Add("mine"));
        var ward = Scenes.LoadBeside("Ward");
        game.Frames(4);
        Assert.Equal(ward.scene, spark?.scene);
        Scenes.Unload(ward.scene);
        // Unloading twice changes nothing, and unloading null is done at once.
        Scenes.Unload(ward.scene);
        Assert.True(Scenes.Unload(null).isDone);
        game.Frames(10, .05);
        Assert.Equal(["ward", "mine", "kept"], told);
        Assert.Equal((5, false, false), (mine.x, flash!.isActive, spark.Exists()));
    }

    [Fact]
    public void After_an_unloaded_scene_the_one_beside_it_goes_on()
    {
        using var game = Headless.Empty();
        Scenes.Register("Ward", () => new GameObject("ward"));
        // A listener that throws must not keep a scene from being loaded.
        Scenes.SceneLoaded += _ => throw new InvalidOperationException("deaf");
        Scenes.LoadBeside("Ward");
        game.Frame();
        // The active scene is the one that goes, so the one beside it becomes active and takes in
        // new objects.
        Scenes.Unload(Scenes.Active);
        game.Frame();
        Assert.Equal("Ward", Scenes.Active.name);
        new GameObject("later");
        Assert.NotNull(GameObject.Find("later"));

        // Called by the test and not by a component of a scene, so it outlives the change below.
        // Its object goes to the scene that is active by then.
        Tween.Call(.03f, () => new GameObject("latecomer"));
        // Both are asked for before a frame runs. Load replaces all scenes, so the one beside
        // counts as done but isn't left loaded: a caller that waits for it isn't stuck.
        var overtaken = Scenes.LoadBeside("Ward");
        Scenes.Load("Ward");
        game.Frame();
        Assert.True(overtaken.isDone);
        Assert.Single(Scenes.Loaded);
        game.Frames(2);
        Assert.Equal(Scenes.Active, GameObject.Find("latecomer")!.scene);
    }

    [Fact]
    public void A_child_keeps_its_place_in_the_world_when_it_changes_parents()
    {
        using var game = Headless.Empty();
        var far = new GameObject("far")
        {
            transform =
            {
                localPosition = new(100, 50, 0),
                localScale = new(2),
                angle = 90,
            },
        };
        var child = new GameObject("child") { transform = { localPosition = new(10, 20, 3) } };

        // The world position stays, so the parent's offset, scale and turn are taken out of the
        // local numbers. A local angle of -90 cancels the parent's 90.
        child.transform.SetParent(far.transform);

        Assert.Equal(10, child.transform.position.X, 3);
        Assert.Equal(20, child.transform.position.Y, 3);
        // Shows that the child is really attached: moving the parent by 5 moves it from 10 to 15,
        // whatever the parent's scale.
        far.transform.x += 5;
        Assert.Equal(15, child.transform.position.X, 3);
        Assert.Equal(-90, child.transform.angle, 3);
    }

    /// <summary>
    /// The outer object is mirrored and turned as well, so the scales multiply along the chain. A z
    /// scale of 0 gives a matrix without an inverse, and the child still has to keep its place.
    /// </summary>
    [Theory]
    [InlineData(-2, 2, 1)]
    [InlineData(-2, -2, 1)]
    [InlineData(3, 3, 0)]
    public void Mirrored_and_flat_parents_leave_a_child_where_it_is(float x, float y, float z)
    {
        using var game = Headless.Empty();
        var outer = new GameObject("outer") { transform = { localScale = new(-1, 1, 1), angle = -40 } };
        var parent = new GameObject("parent", outer.transform)
        {
            transform =
            {
                localScale = new(x, y, z),
                localPosition = new(10, 0, 0),
                angle = 20,
            },
        };
        var child = new GameObject("child") { transform = { localPosition = new(5, 6, 0), angle = 30 } }.transform;
        // A point away from the child's origin also shows a wrong turn, scale or mirroring, which
        // the position alone would not.
        var corner = child.TransformPoint(new(3, 4, 0));

        child.SetParent(parent.transform);
        Assert.Equal(0, (corner - child.TransformPoint(new(3, 4, 0))).Length(), 3);
        Assert.Equal(30, child.eulerAngles.Z, 3);
        child.SetParent(null);
        Assert.Equal(0, (corner - child.TransformPoint(new(3, 4, 0))).Length(), 3);
    }

    [Fact]
    public void Who_hears_of_the_window_makes_things_for_its_own_scene_and_hears_no_more_once_it_is_gone()
    {
        using var game = Headless.Empty();
        var (heard, gone) = (0, new GameObject("gone"));
        Scenes.Register(
            "Ward",
            () =>
                new GameObject("ward").AddComponent<Hooks>(h =>
                    h.focus = _ =>
                    {
                        // The scene beside isn't the active one, yet the note has to land in it,
                        // because the hook belongs to an object there.
                        new GameObject("note");
                        gone.Destroy();
                    }
                )
        );
        var ward = Scenes.LoadBeside("Ward");
        game.Frame();
        gone.SurviveSceneLoads();
        // Added after the ward's hook, which destroys this object while the news of the focus is
        // still going round. It must not be told any more, so "heard" stays 0.
        gone.AddComponent<Hooks>(h => h.focus = _ => heard++);
        game.Focus(focused: false);
        Assert.Single(ward.scene!.Roots, static o => o.name == "note");
        Assert.Equal(0, heard);
    }

    private sealed class Waiter : Component
    {
        /// <summary>
        /// Also notes whether the sound is paused at the moment of the call, so the test sees that
        /// it already is when the component hears of it.
        /// </summary>
        protected override void OnApplicationPause(bool paused) => told.Add($"pause {paused} {Audio.Paused}");

        protected override void OnApplicationFocus(bool focused) => told.Add($"focus {focused}");

        protected override void OnFrame() => told.Add("frame");
    }

    [Fact]
    public void A_game_that_does_not_run_in_the_background_waits_there_with_its_sound()
    {
        using var game = Headless.Empty();
        new GameObject("waiter").AddComponent<Waiter>();
        // At first the game still runs in the background, so this frame counts. Once that is
        // switched off, two frames bring a single pause and no step.
        game.Focus(focused: false);
        game.Frame();
        App.runInBackground = false;
        game.Frames(2);
        game.Focus(focused: true);
        game.Frame();
        Assert.Equal(["focus False", "frame", "pause True True", "focus True", "pause False False", "frame"], told);
        // Only the frame in the background and the one after the return are counted, not the two
        // spent waiting.
        Assert.Equal(2, Time.frameCount);
    }

    [Fact]
    public void What_an_ended_game_still_does_is_not_heard_by_the_next()
    {
        using var isNextRunning = new ManualResetEventSlim();
        Task remainder;
        using (Headless.Empty())
            remainder = Task.Run(() =>
            {
                isNextRunning.Wait();
                Log.Info("of the first");
            });
        using var next = Headless.Empty();
        isNextRunning.Set();
        remainder.Wait();
        // A task of the second game is heard, which shows that lines are told apart by the game
        // that started the task and not simply dropped on other threads.
        Task.Run(static () => Log.Info("of the next")).Wait();
        Assert.DoesNotContain("of the first", next.Lines);
        Assert.Contains("of the next", next.Lines);
    }
}
