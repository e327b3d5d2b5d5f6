namespace Zomvara.Engine;

/// <summary>
/// A named object in a scene, with its components. While a builder assembles a tree, no hooks run; when the builder returns, all OnCreate
/// run from the top down, then all OnEnable. Outside of one a new component runs both at once.
/// </summary>
public sealed class GameObject
{
    private static readonly Stack<List<GameObject>> spareLists = [];

    /// <summary>Objects that the current builder has made, whose hooks run when it returns.</summary>
    private static readonly List<GameObject> unbuilt = [];
    private static int assembling;
    private static long lastAge;

    private readonly List<Component> components = [];

    public string name { get; set; }
    public string tag { get; set; } = "";

    /// <summary>The layer (0 to 31), which decides which cameras see the object.</summary>
    public int layer { get; set; }

    public Transform transform { get; }
    public Scene scene { get; internal set; }

    /// <summary>The template that the object was made from.</summary>
    public Template? template { get; internal set; }

    public bool activeSelf { get; private set; } = true;
    public bool activeInHierarchy { get; private set; }
    public IReadOnlyList<Component> Components => components;

    internal bool Destroyed;
    internal bool Asleep;

    /// <summary>True when the object is in its scene's list of roots.</summary>
    internal bool IsRoot;

    public GameObject(string name = "GameObject", Transform? parent = null)
        : this(name, parent, new Transform()) { }

    /// <summary>Makes an object with a special transform, such as a rectangle of the interface.</summary>
    public GameObject(string name, Transform? parent, Transform transform)
    {
        this.name = name;
        this.transform = transform;
        transform.gameObject = this;
        components.Add(transform);
        transform.Age = ++lastAge;
        scene = parent?.gameObject.scene ?? Scenes.OfMaker;
        layer = parent?.gameObject.layer ?? 0;
        Asleep = assembling > 0;
        if (parent is not null)
            transform.SetParent(parent, keepWorldPlace: false);
        else
            scene.Add(this);
        if (Asleep)
            unbuilt.Add(this);
        ActivityChanged();
    }

    public T AddComponent<T>()
        where T : Component, new() => Add(new T());

    /// <summary>Adds a component. <paramref name="setUp"/> sets its fields before OnCreate runs.</summary>
    public T AddComponent<T>(Action<T> setUp)
        where T : Component, new()
    {
        var component = new T { gameObject = this };
        setUp(component);
        return Add(component);
    }

    public T GetOrAddComponent<T>()
        where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    public T? GetComponent<T>()
        where T : class
    {
        foreach (var c in components)
            if (c is T t)
                return t;
        return null;
    }

    public List<T> GetComponents<T>()
        where T : class => components.OfType<T>().ToList();

    public T? GetComponentInChildren<T>(bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !activeInHierarchy)
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        for (var i = 0; i < transform.childCount; i++)
            if (transform.GetChild(i).gameObject.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        Collect(found, includeInactive);
        return found;
    }

    public T? GetComponentInParent<T>()
        where T : class
    {
        for (var t = transform; t is not null; t = t.parent)
            if (t.gameObject.GetComponent<T>() is { } found)
                return found;
        return null;
    }

    public void SetActive(bool active)
    {
        if (activeSelf == active || Destroyed)
            return;
        activeSelf = active;
        ActivityChanged();
    }

    /// <summary>Destroys the object at once, or after a delay in game seconds.</summary>
    public void Destroy(float delaySeconds = 0)
    {
        if (Destroyed)
            return;
        if (delaySeconds > 0)
        {
            Tween.Call(delaySeconds, () => Destroy(), new() { target = this, id = Tweens.EngineId });
            return;
        }
        // Hooks may destroy further objects, so each call takes a list of its own. The lists are reused.
        if (!spareLists.TryPop(out var all))
            all = [];
        Flatten(all);
        scene.Remove(this);
        foreach (var o in all)
        {
            o.Destroyed = true;
            o.activeInHierarchy = false;
        }
        foreach (var o in all)
            for (var i = o.components.Count - 1; i >= 0; i--)
                if (i < o.components.Count)
                    o.components[i].RunDestroy();
        if (transform.parent is { gameObject.Destroyed: false })
            transform.Detach();
        // The hooks may have added new children.
        foreach (var o in all)
            for (var i = o.transform.childCount - 1; i >= 0; i--)
                o.transform.GetChild(i).gameObject.Destroy();
        all.Clear();
        spareLists.Push(all);
    }

    /// <summary>Keeps this object when scenes change. It becomes a root.</summary>
    public void SurviveSceneLoads()
    {
        transform.SetParent(null);
        MoveTo(Scenes.Surviving);
    }

    /// <summary>Finds the first active object of this name in the scene of the running code.</summary>
    public static GameObject? Find(string name) => Scenes.FindObject(o => o.activeInHierarchy && o.name == name);

    /// <summary>Finds the first object of this name, active or not.</summary>
    public static GameObject? FindAny(string name) => Scenes.FindObject(o => o.name == name);

    /// <summary>Finds the first component of this type in the scene of the running code.</summary>
    public static T? FindComponent<T>(bool includeInactive = false)
        where T : class
    {
        T? found = null;
        Scenes.FindObject(o => (includeInactive || o.activeInHierarchy) && (found = o.GetComponent<T>()) is not null);
        return found;
    }

    public static List<T> FindComponents<T>(bool includeInactive = false)
        where T : class
    {
        var all = new List<T>();
        foreach (var root in Scenes.Roots())
            root.Collect(all, includeInactive);
        return all;
    }

    /// <summary>Runs a builder function. The hooks of all objects that it makes run after it has returned.</summary>
    public static T Assemble<T>(Func<T> build)
    {
        assembling++;
        try
        {
            return build();
        }
        finally
        {
            if (--assembling == 0)
                FinishBuilding();
        }
    }

    internal static void Reset()
    {
        assembling = 0;
        lastAge = 0;
        unbuilt.Clear();
    }

    internal void RemoveFromList(Component component) => components.Remove(component);

    internal void MoveTo(Scene other)
    {
        if (transform.parent is null)
        {
            scene.Remove(this);
            other.Add(this);
        }
        SetScene(other);
    }

    /// <summary>
    /// Updates the whole subtree after the parent or <see cref="activeSelf"/> has changed: first all OnCreate run, then OnEnable and
    /// OnDisable.
    /// </summary>
    internal void ActivityChanged()
    {
        RefreshActive();
        if (Asleep)
            return;
        CreateAll();
        SwitchAll();
    }

    internal void ParentChanged(Transform? parent)
    {
        var target = parent?.gameObject.scene ?? scene;
        if (parent is null)
            scene.Add(this);
        else
            scene.Remove(this);
        if (target != scene)
            SetScene(target);
        ActivityChanged();
    }

    private T Add<T>(T component)
        where T : Component
    {
        component.gameObject = this;
        component.Age = ++lastAge;
        components.Add(component);
        if (!Asleep && activeInHierarchy)
        {
            component.RunCreate();
            component.UpdateEnabled();
        }
        return component;
    }

    private static void FinishBuilding()
    {
        // Only the topmost objects are started, which start their subtrees.
        var tops = unbuilt.FindAll(o => !o.Destroyed && (o.transform.parent is null || !o.transform.parent.gameObject.Asleep));
        foreach (var o in unbuilt)
            o.Asleep = false;
        unbuilt.Clear();
        foreach (var o in tops)
            o.RefreshActive();
        foreach (var o in tops)
            o.CreateAll();
        foreach (var o in tops)
            o.SwitchAll();
    }

    private void RefreshActive()
    {
        activeInHierarchy = activeSelf && !Destroyed && !Asleep && (transform.parent?.gameObject.activeInHierarchy ?? true);
        for (var i = 0; i < transform.childCount; i++)
            transform.GetChild(i).gameObject.RefreshActive();
    }

    private void CreateAll()
    {
        if (!activeInHierarchy)
            return;
        for (var i = 0; i < components.Count; i++)
        {
            var c = components[i];
            c.RunCreate();
            if (!IsAt(i, c))
                i = -1;
        }
        for (var i = 0; i < transform.childCount; i++)
        {
            var t = transform.GetChild(i);
            t.gameObject.CreateAll();
            if (!IsAt(i, t))
                i = -1;
        }
    }

    private void SwitchAll()
    {
        for (var i = 0; i < components.Count; i++)
        {
            var c = components[i];
            c.UpdateEnabled();
            if (!activeInHierarchy)
                Routines.StopAll(c);
            if (!IsAt(i, c))
                i = -1;
        }
        for (var i = 0; i < transform.childCount; i++)
        {
            var t = transform.GetChild(i);
            t.gameObject.SwitchAll();
            if (!IsAt(i, t))
                i = -1;
        }
    }

    // Hooks can remove components and children during a loop over them. The loop then begins again, so that it skips none. No hook runs
    // twice.
    private bool IsAt(int i, Component c) => i < components.Count && components[i] == c;

    private bool IsAt(int i, Transform child) => i < transform.childCount && transform.GetChild(i) == child;

    private void SetScene(Scene other)
    {
        scene = other;
        for (var i = 0; i < transform.childCount; i++)
            transform.GetChild(i).gameObject.SetScene(other);
    }

    private void Flatten(List<GameObject> into)
    {
        into.Add(this);
        for (var i = 0; i < transform.childCount; i++)
            transform.GetChild(i).gameObject.Flatten(into);
    }

    internal void Collect<T>(List<T> into, bool includeInactive)
        where T : class
    {
        if (!includeInactive && !activeInHierarchy)
            return;
        foreach (var c in components)
            if (c is T t)
                into.Add(t);
        for (var i = 0; i < transform.childCount; i++)
            transform.GetChild(i).gameObject.Collect(into, includeInactive);
    }
}
