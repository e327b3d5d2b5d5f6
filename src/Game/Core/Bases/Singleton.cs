/*
 * Hands out one component for each type T. Instance returns the remembered one, else one it finds
 * among the existing components, and makes a new object only when both fail. The lifecycle methods
 * keep the shared fields in step with that, so a derived class that overrides them has to call the
 * base version.
 */
namespace Zomvara;

/// <summary>A component that exists only once. It is made on first use and survives scene changes.</summary>
public abstract class Singleton<T> : ZVBase
    where T : Singleton<T>, new()
{
    private static readonly Lock _lock = new();
    private static T? _instance;
    private static bool applicationIsQuitting;

    /// <summary>Null once the game is quitting.</summary>
    public static T? Instance
    {
        get
        {
            // Code that runs while the game shuts down may still ask for the instance; without
            // this check it would make a new object in the middle of the teardown.
            if (applicationIsQuitting)
            {
                Log.Warning(
                    $"[Singleton] Instance '{typeof(T).FullName}' already destroyed on application quit. Won't create again - returning null.\n"
                );
                return null;
            }
            lock (_lock)
            {
                // The remembered component may be gone by now, in which case the search below
                // starts again.
                if (_instance.Exists())
                    return _instance;
                var found = GameObject.FindComponents<T>();
                if (found.Count > 1)
                    Log.Error(
                        "[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopenning the scene might fix it.\n"
                    );
                _instance = found.FirstOrDefault();
                if (_instance is not null)
                    return _instance;
                var made = new GameObject("(singleton) " + typeof(T).FullName);
                _instance = made.AddComponent<T>();
                made.SurviveSceneLoads();
                return _instance;
            }
        }
    }

    private static void ForgetInstance()
    {
        _instance = null;
        applicationIsQuitting = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The list of resets is emptied after it runs, so each newly created component registers
        // again.
        Singletons.AddReset(ForgetInstance);
        gameObject.SurviveSceneLoads();
    }

    protected override void OnApplicationQuit()
    {
        base.OnApplicationQuit();
        applicationIsQuitting = true;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The destruction of a duplicate must not clear the reference to the remembered component.
        if (_instance == this)
            _instance = null;
    }
}
