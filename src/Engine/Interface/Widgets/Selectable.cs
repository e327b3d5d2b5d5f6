namespace Zomvara.Engine;

/// <summary>What all widgets share: a state that the pointer, the selection and its owner decide, and a look for each state.</summary>
public class Selectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelectionChange
{
    private bool interactable_ = true;
    private bool pointed;
    private bool held;
    private bool chosen;
    private ColorSet? colors_;
    private WidgetLook? look_;
    private Graphic? wordsGraphic;
    private float wordsRise;

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>Shows the state; the graphic on this object unless told otherwise.</summary>
    public Graphic? targetGraphic { get; set; }

    /// <summary>Words or an icon on it, which change colour and move with the state.</summary>
    public Graphic? words
    {
        get => wordsGraphic;
        set
        {
            wordsGraphic = value;
            wordsRise = 0;
        }
    }

    public bool interactable
    {
        get => interactable_;
        set
        {
            if (interactable_ == value)
                return;
            interactable_ = value;
            if (!value && EventSystem.selected == gameObject)
                EventSystem.selected = null;
            ShowState();
        }
    }

    /// <summary>Usable: neither switched off itself nor by a group around it.</summary>
    public bool isInteractable => interactable_ && CanvasGroup.Allows(transform);

    /// <summary>Tint of the target graphic. Until it is set, the graphic keeps its own colour.</summary>
    public ColorSet colors
    {
        get => colors_ ?? ColorSet.White;
        set
        {
            colors_ = value;
            ShowState();
        }
    }

    public WidgetLook? look
    {
        get => look_;
        set
        {
            look_ = value;
            ShowState();
        }
    }

    /// <summary>The neighbours that the keyboard goes to from here.</summary>
    public Selectable? above { get; set; }
    public Selectable? below { get; set; }

    /// <summary>Whether a click makes it the selected object.</summary>
    public bool canBeSelected { get; set; } = true;

    public WidgetState state =>
        !isInteractable ? WidgetState.Disabled
        : held && pointed ? WidgetState.Pressed
        : pointed ? WidgetState.Highlighted
        // After a click the pointer has shown enough; keys and code need to show where they are.
        : chosen && !ChosenByPointer ? WidgetState.Selected
        : WidgetState.Normal;

    public bool isSelected => chosen;

    protected bool ChosenByPointer { get; set; }

    public void Select() => EventSystem.selected = gameObject;

    public virtual void OnPointerEnter(PointerEvent e)
    {
        pointed = true;
        ShowState();
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        pointed = false;
        ShowState();
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (e.button != 0)
            return;
        if (isInteractable && canBeSelected)
        {
            ChosenByPointer = true;
            Select();
        }
        held = true;
        ShowState();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (e.button != 0)
            return;
        held = false;
        ShowState();
    }

    public virtual void OnSelectionChange(bool selected)
    {
        chosen = selected;
        if (!selected)
            ChosenByPointer = false;
        ShowState();
    }

    /// <summary>Shows the state as it is now.</summary>
    public virtual void ShowState()
    {
        if (!Created)
            return;
        var now = state;
        if (targetGraphic is { } graphic)
        {
            if (look_ is not null && graphic is Image image)
            {
                image.sprite = look_.SpriteOf(now);
                if (image.type is ImageType.Sliced or ImageType.Tiled)
                    image.type = Theme.TypeOf(image.sprite);
            }
            if (colors_ is { } tint)
                graphic.color = tint[now];
        }
        if (wordsGraphic is null || look_ is null)
            return;
        wordsGraphic.color = look_.WordColor(now);
        var rise = look_.Rise(now);
        if (rise == wordsRise)
            return;
        wordsGraphic.rectTransform.anchoredY += rise - wordsRise;
        wordsRise = rise;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        targetGraphic ??= GetComponent<Graphic>();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ShowState();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        pointed = held = false;
    }
}
