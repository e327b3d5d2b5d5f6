namespace Zomvara.Engine;

/// <summary>
/// Base of everything that gives objects a behaviour. Hooks run in this order: OnCreate (once, when the object is first active), OnEnable,
/// OnStart (once, before the first step), OnFrame and OnFrameEnd every frame, OnDisable, OnDestroy. An override calls its base first.
/// </summary>
public abstract class Component
{
    private bool switchedOn = true;

    public GameObject gameObject
    {
        get;
        internal set
        {
            field = value;
            transform = value.transform;
        }
    } = null!;

    /// <summary>Kept here too: drawing reads it for each sprite, and needs the object itself for nothing else.</summary>
    public Transform transform { get; private set; } = null!;
    public string name
    {
        get => gameObject.name;
        set => gameObject.name = value;
    }

    /// <summary>False stops the steps of this component, but not its routines.</summary>
    public bool enabled
    {
        get => switchedOn;
        set
        {
            if (switchedOn == value)
                return;
            switchedOn = value;
            if (!Destroyed)
                UpdateEnabled();
        }
    }

    public bool isActiveAndEnabled => switchedOn && !Destroyed && gameObject.activeInHierarchy;

    /// <summary>The order among the frame's steps: lower numbers first, then older components.</summary>
    protected internal virtual int FrameOrder => 0;

    /// <summary>The order among the steps at the frame's end: lower numbers first, then older components.</summary>
    protected internal virtual int FrameEndOrder => 0;

    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }

    protected virtual void OnStart() { }

    protected virtual void OnFrame() { }

    protected virtual void OnFrameEnd() { }

    protected virtual void OnDisable() { }

    protected virtual void OnDestroy() { }

    /// <summary>The game's window gained or lost the focus.</summary>
    protected internal virtual void OnApplicationFocus(bool focused) { }

    /// <summary>
    /// The game was paused because its window lost the focus, or goes on. Not called for games that run in the background.
    /// </summary>
    protected internal virtual void OnApplicationPause(bool paused) { }

    /// <summary>The game is about to end.</summary>
    protected internal virtual void OnApplicationQuit() { }

    public T? GetComponent<T>()
        where T : class => gameObject.GetComponent<T>();

    public T? GetComponentInChildren<T>(bool includeInactive = false)
        where T : class => gameObject.GetComponentInChildren<T>(includeInactive);

    public T? GetComponentInParent<T>()
        where T : class => gameObject.GetComponentInParent<T>();

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false)
        where T : class => gameObject.GetComponentsInChildren<T>(includeInactive);

    /// <summary>Runs the routine at once up to its first wait; it goes on in later frames and ends with this object.</summary>
    public Routine StartRoutine(IEnumerator<Wait> steps) => Routines.Start(this, steps);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => Routines.StopAll(this);

    /// <summary>Removes this component from its object.</summary>
    public void Destroy()
    {
        if (Destroyed)
            return;
        gameObject.RemoveFromList(this);
        RunDestroy();
    }

    // The engine's own state of the component
    internal bool Created;
    internal bool Started;
    internal bool Enabled;
    internal bool Destroyed;
    internal bool ListedForFrame;
    internal bool ListedForFrameEnd;
    internal long Age;
    internal int RoutineCount;

    internal void RunCreate()
    {
        if (Created || Destroyed)
            return;
        Created = true;
        Guard(static c => c.OnCreate());
    }

    internal void UpdateEnabled()
    {
        var on = Created && switchedOn && !Destroyed && gameObject.activeInHierarchy;
        if (on == Enabled)
            return;
        Enabled = on;
        if (on)
        {
            Steps.Add(this);
            Guard(static c => c.OnEnable());
        }
        else
        {
            Steps.NoteRemoved();
            Guard(static c => c.OnDisable());
        }
    }

    internal void RunStart()
    {
        if (Started || !Enabled)
            return;
        Started = true;
        Guard(static c => c.OnStart());
    }

    internal void RunFrame() => OnFrame();

    internal void RunFrameEnd() => OnFrameEnd();

    internal void RunDestroy()
    {
        if (Destroyed)
            return;
        Destroyed = true;
        if (Enabled)
        {
            Enabled = false;
            Steps.NoteRemoved();
            Guard(static c => c.OnDisable());
        }
        Routines.StopAll(this);
        if (Created)
            Guard(static c => c.OnDestroy());
    }

    /// <summary>Runs a hook. New objects belong to this object's scene, and an exception is logged and ends only this hook.</summary>
    internal void Guard(Action<Component> hook)
    {
        var before = Scenes.Current;
        Scenes.Current = gameObject.scene;
        try
        {
            hook(this);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
        finally
        {
            Scenes.Current = before;
        }
    }
}
