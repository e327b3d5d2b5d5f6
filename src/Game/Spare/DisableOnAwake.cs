namespace Zomvara;

/// <summary>Hides its object each time a scene has been loaded.</summary>
public sealed class DisableOnAwake : ZVBase
{
    protected override void OnEnable()
    {
        base.OnEnable();
        Scenes.SceneLoaded += Hide;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Scenes.SceneLoaded -= Hide;
    }

    private void Hide(Scene loaded) => gameObject.SetActive(false);
}
