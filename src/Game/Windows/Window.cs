using System.Numerics;

namespace Zomvara;

/// <summary>
/// A window that can dance: one of the desktop, or one that the game draws. Places are those of its lower left corner on the stage, frame
/// included; the view is the part that shows the picture.
/// </summary>
public abstract class Window : ZVClass
{
    public const string DefaultTitle = "Zomvara";
    private const int LongestTitle = 1000;

    public readonly int index;

    /// <summary>The window also shows what lies over all rooms.</summary>
    public bool shouldRenderUI;

    /// <summary>What the picture leaves free shows the desktop.</summary>
    public bool isTransparent;
    public bool isFrameless;
    public readonly RenderTexture renderTexture;
    public readonly Material material;
    public string title = DefaultTitle;

    /// <summary>Lights up after hits and mistakes.</summary>
    public Color borderColor = Color.clear;
    public Tween? flashBorderTween;

    protected Window(int index, WindowChoreographer choreographer)
    {
        this.index = index;
        shouldRenderUI = index == 0;
        renderTexture = scrVfxControl.CreateRenderTexture(choreographer.pixelsPerUnit, "windowRenderTexture" + index, 0);
        material = new Material("Window");
        // Movements begin at what is set here.
        material.SetFloat("_Scale", 1);
    }

    /// <summary>False when the window isn't what the dance needs. The choreographer then prepares it again.</summary>
    public abstract bool Validate();

    public abstract Int2 GetBorderSize();

    public abstract Int2 GetViewSize();

    public abstract Int2 GetPosition();

    public abstract void SetFrame(Int2 position, Int2 viewSize);

    public abstract void Show(bool visible);

    public Int2 GetSize() => GetViewSize() + GetBorderSize();

    public Int2 GetCenter() => GetPosition() + GetSize() / 2;

    public void SetCenter(Int2 center) => SetFrame(center - GetSize() / 2, GetViewSize());

    public virtual void SetTransparent(bool transparent) => isTransparent = transparent;

    public virtual void SetFrameless(bool frameless) => isFrameless = frameless;

    public virtual Int2 GetDefaultCenter(WindowChoreographer choreographer) => choreographer.WindowDanceResolution / 2;

    public virtual void OnDestroy() => renderTexture.Release();

    protected abstract void SetTitle(string text);

    public void SetTitle(string text, bool append)
    {
        // A condition can append a text in every frame.
        title = (append ? title + text : text).Truncate(LongestTitle)!;
        SetTitle(title);
    }

    public void ResetTitle() => SetTitle(DefaultTitle, append: false);

    /// <summary>The size of the view at scale 1.</summary>
    public Int2 GetDefaultSize(WindowChoreographer choreographer) => WindowSizes.Scaled(choreographer.GetWindowScaleForDancing());

    /// <summary>Puts the window in its usual size in the middle.</summary>
    public void Reset(WindowChoreographer choreographer)
    {
        var size = GetDefaultSize(choreographer);
        SetFrame(GetDefaultCenter(choreographer) - (GetBorderSize() + size) / 2, size);
    }

    public void FlashBorder(Color color, float duration, bool animationIsSpeedIndependent)
    {
        flashBorderTween?.Kill();
        borderColor = color;
        flashBorderTween = Tween.To(
            () => borderColor,
            v => borderColor = v,
            color.WithAlpha(0),
            duration,
            new() { unscaled = animationIsSpeedIndependent, target = this }
        );
    }

    public void ClearRenderTexture() => GraphicsDevice.Clear(renderTexture, isTransparent ? Color.clear : Color.black);

    /// <summary>Draws a picture into the window. A larger window shows more of it, not larger pixels.</summary>
    /// <param name="shown">The size of the window's view; 1 is the usual one.</param>
    /// <param name="share">The part of the picture that a window of the usual size shows.</param>
    public void Compose(Texture picture, Vector2 shown, float share, int pixelsPerUnit)
    {
        // Levels may ask for a larger window than any texture.
        var size = Vector2.Min(shown, new Vector2(WindowDancer.MaxWindowScale)) * pixelsPerUnit;
        renderTexture.Resize((int)MathF.Round(size.X * scrVfxControl.ZVWidth), (int)MathF.Round(size.Y * scrVfxControl.ZVHeight));
        material.SetFloat("_WindowScaleX", shown.X * share);
        material.SetFloat("_WindowScaleY", shown.Y * share);
        material.SetFloat("_Share", share);
        material.SetColor("_BorderColor", isFrameless ? Color.clear : borderColor);
        ClearRenderTexture();
        GraphicsDevice.Blit(picture, renderTexture, material, Blend.Normal);
    }
}
