using System.Numerics;

namespace Zomvara;

/// <summary>Squares and triangles: a turning polygon that runs along the line.</summary>
public sealed class ZVWaveRenderer_Polygon : ZVWaveRenderer
{
    private const float DegreesASecond = 100;

    /// <summary>A pulse of this height shows the polygon in its usual size.</summary>
    private const float FullHeight = 19;
    private const float UsualScale = 1.2f;

    public int sides = 3;
    public PolygonWave polygonMain = null!;
    public PolygonWave polygonGlow = null!;
    public PolygonWave polygonOutline = null!;
    private float _polygonAngle;

    /// <summary>All its parts.</summary>
    public Transform polyTrans => polygonMain.transform.parent!;

    public float polygonAngle
    {
        get => _polygonAngle;
        set => polyTrans.angle = _polygonAngle = value;
    }

    public override void UpdateVisuals(float t, float wavePos, int pulseIndex)
    {
        if (waveAnimations[pulseIndex] is null)
            return;
        polyTrans.gameObject.SetActive(visible && wavePos is > 0 and < 1);
        if (!visible)
            return;
        var scale = GetWaveHeight(t, pulseIndex) * ent.oneshotRowController.waveHeightMultiplier / FullHeight * UsualScale;
        polyTrans.localScale = new Vector3(scale, scale, 1);
        polygonMain.sides = polygonGlow.sides = polygonOutline.sides = sides;
        polyTrans.localPosition = new Vector3(manager.Reach * Math.Clamp(wavePos, 0, 1), 0, 0);
    }

    public override void UpdateColor()
    {
        var look = shaderDataToUse;
        // Filled with paper, it stands out from cloth of any colour.
        polygonMain.color = Printed(RowTones.Paper, SpriteLook.darkTones[^1]);
        // Without a border of the row's look, the line has its usual contour.
        var bordered = look.borderColor.a > 0;
        polygonOutline.color = bordered ? look.borderColor : Printed(RowTones.Ink, SpriteLook.darkTones[0]);
        polygonGlow.color = look.borderColor;

        // For the computer, it has the cold tones of its row.
        Color Printed(Color c, Color cold) =>
            Color.Lerp(Color.Lerp(c, look.overlayColor.WithAlpha(1), look.overlayColor.a), cold, look.black).WithAlpha(look.opacity);
    }

    protected override void OnFrameEnd()
    {
        if (!visible)
            return;
        base.OnFrameEnd();
        var glows = shaderDataToUse.outline != 1 && shaderDataToUse.borderColor.a > 0;
        polygonGlow.visible = glows;
        polygonOutline.visible = !glows;
        if (wave is { } driver)
            polygonAngle = driver.polygonRotOffset - (float)(DegreesASecond * (Time.time - driver.timeSpentFrozen) % 360);
    }

    protected override void ShowLook() { }
}
