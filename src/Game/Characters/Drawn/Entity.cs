/*
 * Ties a sprite, its animator and its look together for the game's figures. Setup finds the
 * components and enters the entity in the manager's pool; it runs in OnCreate or earlier, when
 * sprite or animator is first asked for. At each frame's end the entity picks the look that
 * applies and writes it to its renderers only if it has changed. Clip names pass through the
 * prefix before they reach the animator.
 */
namespace Zomvara;

/// <summary>An entity with a sprite and clips.</summary>
public class Entity : InvisibleEntity
{
    public bool hasSetup;

    /// <summary>The look goes to all renderers below this object, not to its own alone.</summary>
    public bool updateChildRenderers;
    public List<Renderer> childRenderersToIgnore = [];
    public List<Renderer> nonChildRenderersToUpdate = [];

    /// <summary>Clips are named with this, an underscore and their own name.</summary>
    public string animPrefixName = "";
    public bool isTintable;

    private SheetSprite _sprite = null!;
    private SpriteAnimator _animator = null!;
    private bool _visible;
    /// <summary>
    /// Collected at the first look written to the children and then kept, so renderers added later
    /// aren't reached.
    /// </summary>
    private List<Renderer>? below;

    public SheetSprite sprite
    {
        get
        {
            if (!hasSetup)
                Setup();
            return _sprite;
        }
    }

    public SpriteAnimator animator
    {
        get
        {
            if (!hasSetup)
                Setup();
            return _animator;
        }
    }

    /// <summary>
    /// Remembered here as well as in the renderer. Setup takes the first value from the renderer;
    /// hiding the renderer directly afterwards doesn't change it.
    /// </summary>
    public bool visible
    {
        get => _visible;
        set
        {
            _visible = value;
            if (shaderRenderer is not null)
                shaderRenderer.visible = value;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (!hasSetup)
            Setup();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        gm?.entityPool.Remove(this);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // Must come first, since LookHasChanged compares the look chosen here with the one last
        // shown.
        UpdateShaderDataSource();
        // LookHasChanged marks the look as shown, so it is asked last: a change made while the
        // entity is hidden waits until it is visible.
        if (!isTintable || !visible || !LookHasChanged())
            return;
        if (updateChildRenderers)
        {
            foreach (var renderer in below ??= GetComponentsInChildren<Renderer>(includeInactive: true))
                if (!childRenderersToIgnore.Contains(renderer))
                    shaderDataToUse.SetPropertiesInRenderer(renderer);
        }
        else if (shaderRenderer is not null)
            shaderDataToUse.SetPropertiesInRenderer(shaderRenderer);
        // These get the look in both cases, and the ignore list doesn't apply to them.
        foreach (var renderer in nonChildRenderersToUpdate)
            shaderDataToUse.SetPropertiesInRenderer(renderer);
    }

    /// <summary>
    /// Can be called again: it reads the components anew, and the check of the pool prevents a
    /// second entry.
    /// </summary>
    public void Setup()
    {
        isTintable = true;
        _sprite = GetComponent<SheetSprite>()!;
        _animator = GetComponent<SpriteAnimator>()!;
        shaderRenderer = GetComponent<Renderer>()!;
        _visible = shaderRenderer is { visible: true };
        hasSetup = true;
        // While the editor's preview is being built, the manager is still that of the editor.
        if (gm is { } manager && manager.gameObject.scene == gameObject.scene && !manager.entityPool.Contains(this))
            manager.entityPool.Add(this);
    }

    public void PlayAnim(string name, bool shouldReset = true) => animator.Play(AnimPath(name), restart: shouldReset);

    public bool AnimExists(string name) => animator.Has(AnimPath(name));

    /// <summary>The clip that shows now, also when it stands on its last frame.</summary>
    public bool IsCurrentEntityClip(string name) => animator.clip is { } clip && IsPathOf(clip.name, name);

    public void Shake(int jitterCount, int jitterAmount) => Shaker.activateThingJitter(jitterCount, jitterAmount);

    public void Shake(float duration, int amountX, int amountY) => Shaker.activateThingJitter(duration, amountX, amountY);

    /// <summary>
    /// Unlike Shaker, this doesn't add the component, as without one there is nothing to stop.
    /// </summary>
    public void StopShake() => GetComponent<scrThingShake>()?.StopShake();

    /// <summary>
    /// Switches to the entity's own look first, so that the shared one keeps its border. Entities
    /// that have this one as their source lose theirs too.
    /// </summary>
    public void DisableOutlines()
    {
        usesOwnShaderData = true;
        shaderData.borderColor = shaderData.borderColor.WithAlpha(0);
        shaderData.outline = 1;
    }

    private scrThingShake Shaker => gameObject.GetOrAddComponent<scrThingShake>();

    /// <summary>
    /// Prefix "Boy" and name "idle" give "Boy_idle". Without a prefix the bare name is used, with a
    /// warning at each call.
    /// </summary>
    private string AnimPath(string name)
    {
        if (animPrefixName != "")
            return animPrefixName + "_" + name;
        Log.Warning(this.name + ": No animPrefixName defined on entity");
        return name;
    }

    // Without putting the two together: boxes ask in every frame.
    private bool IsPathOf(string path, string name) =>
        animPrefixName == ""
            ? path == name
            : path.Length == animPrefixName.Length + 1 + name.Length
                && path.StartsWith(animPrefixName, StringComparison.Ordinal)
                && path.EndsWith(name, StringComparison.Ordinal);
}
