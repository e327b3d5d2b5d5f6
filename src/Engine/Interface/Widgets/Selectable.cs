namespace Zomvara.Engine;

/// <summary>
/// Base of all widgets. It has a state, which depends on the pointer, the selection and <see cref="interactable"/>, and a look for each
/// state.
/// </summary>
public class Selectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelectionChange
{
    private bool interactable_ = true;
    private bool pointed;
    private bool pressed;
    private bool chosen;
    private ColorSet? colors_;
    private WidgetLook? look_;
    private Graphic? wordsGraphic;
    private float wordsRise;

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>The graphic that shows the state. Null takes the one on this object.</summary>
    public Graphic? targetGraphic { get; set; }

    /// <summary>The label or icon of the widget. Its colour and position change with the state.</summary>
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

    /// <summary>True if the widget can be used: neither it nor a canvas group around it is switched off.</summary>
    public bool isInteractable => interactable_ && CanvasGroup.Allows(transform);

    /// <summary>The tints of the target graphic. Until they are set, the graphic keeps its own colour.</summary>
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
            if (look_ == value)
                return;
            look_ = value;
            ShowState();
        }
    }

    /// <summary>The neighbours that the arrow keys select from here.</summary>
    public Selectable? above { get; set; }
    public Selectable? below { get; set; }

    /// <summary>When true, a click selects this widget.</summary>
    public bool canBeSelected { get; set; } = true;

    public WidgetState state
    {
        get
        {
            if (!isInteractable)
                return WidgetState.Disabled;
            if (pointed)
                return pressed ? WidgetState.Pressed : WidgetState.Highlighted;
            // A selection shows only if keys or code made it. After a click, the player knows what is selected.
            return isChosenByKeys ? WidgetState.Selected : WidgetState.Normal;
        }
    }

    public bool isSelected => chosen;

    /// <summary>The pointer was pressed on the widget and is still held, wherever it is now.</summary>
    public bool isPressed => pressed;

    internal bool isChosenByKeys => chosen && !ChosenByPointer;

    protected bool ChosenByPointer { get; set; }

    public void Select() => EventSystem.selected = gameObject;

    public virtual void OnPointerEnter(PointerEvent e) => ShowPointer(isOver: true);

    public virtual void OnPointerExit(PointerEvent e) => ShowPointer(isOver: false);

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (e.button != 0)
            return;
        if (isInteractable && canBeSelected)
        {
            ChosenByPointer = true;
            Select();
        }
        pressed = true;
        ShowState();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (e.button != 0)
            return;
        pressed = false;
        ShowState();
    }

    public virtual void OnSelectionChange(bool selected)
    {
        chosen = selected;
        if (!selected)
            ChosenByPointer = false;
        else if (!ChosenByPointer)
            EventSystem.LeavePointed();
        ShowState();
    }

    /// <summary>Shows whether the pointer is over the widget.</summary>
    protected internal virtual void ShowPointer(bool isOver)
    {
        if (pointed == isOver)
            return;
        pointed = isOver;
        ShowState();
    }

    /// <summary>Updates the graphics to the current state.</summary>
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
        pointed = pressed = false;
    }
}
