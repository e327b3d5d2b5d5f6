using System.Numerics;

namespace Zomvara;

/// <summary>Pictures of one room that stand still over another and fade. When all are in use, the oldest makes room for the next.</summary>
public sealed class Afterimages : ZVBase
{
    /// <summary>So many seconds lie between two pictures.</summary>
    public float pasteIntervalSeconds;
    public float fadeTimeSeconds;

    /// <summary>Lies over each picture; its alpha says how thickly.</summary>
    public Color afterimageColor = Color.white;

    /// <summary>Pictures grow or shrink to this scale while they fade.</summary>
    public float scaleTarget = 1;
    public readonly List<MeshRenderer> afterimageRenderers = [];
    public readonly List<RenderTexture> afterimageTextures = [];
    public int currentTextureIndex;

    private scrPasteToRenderTex renderTexPaster = null!;
    private Routine? afterimageSequence;

    public static Afterimages Make(int count, int filmedRoom, int shownInRoom)
    {
        var made = new GameObject("Afterimages", gm.parentContainer).AddComponent<Afterimages>();
        made.transform.position = new Vector3(shownInRoom * ZVRoom.RoomsXOffset + scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 0);
        for (var i = 0; i < count; i++)
            made.AddSlot(i);
        made.renderTexPaster = game.rooms[filmedRoom].renderTexPaster;
        made.renderTexPaster.enabled = true;
        return made;
    }

    /// <summary>Begins to take pictures, again and again, or stops.</summary>
    public void Toggle(bool on)
    {
        StopRoutine(afterimageSequence);
        afterimageSequence = null;
        if (!on)
            return;
        if (pasteIntervalSeconds > 0)
            afterimageSequence = StartRoutine(PasteAgainAndAgain(pasteIntervalSeconds));
        else
            Log.Warning($"Afterimages need an interval above 0, not {pasteIntervalSeconds}");
    }

    /// <summary>Takes a picture of the room as its camera draws it next.</summary>
    public void PasteCurrentFrame()
    {
        var shown = afterimageRenderers[currentTextureIndex];
        shown.visible = true;
        renderTexPaster.SetPasteTarget(afterimageTextures[currentTextureIndex]);
        var look = shown.material!;
        Tweens.Kill(look);
        look.SetFloat(ZVShaderProperties.OpacityProperty, 1);
        look.SetFloat("_Scale", 1);
        look.SetColor(ZVShaderProperties.OverlayColorProperty, afterimageColor.a > 0 ? afterimageColor : default);
        // Nothing beside a picture is seen that never gets smaller. Many lie over each other, so it counts that this is faster.
        look.SetInt("_Plain", scaleTarget >= 1 ? 1 : 0);
        look.SetInt("_Shaded", 1);
        look.TweenFloat(ZVShaderProperties.OpacityProperty, 0, fadeTimeSeconds, new() { onComplete = () => shown.visible = false });
        if (scaleTarget != 1)
            look.TweenFloat("_Scale", scaleTarget, fadeTimeSeconds);
        currentTextureIndex = (currentTextureIndex + 1) % afterimageRenderers.Count;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        foreach (var texture in afterimageTextures)
            texture.Release();
    }

    private IEnumerator<Wait> PasteAgainAndAgain(float interval)
    {
        while (true)
        {
            PasteCurrentFrame();
            yield return Wait.Seconds(interval);
        }
    }

    private void AddSlot(int slot)
    {
        var texture = scrVfxControl.CreateRenderTexture((int)game.roomScale, "Afterimage " + slot, 16);
        var quad = new GameObject("Afterimage Quad " + slot, transform)
        {
            transform = { localScale = new Vector3(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight, 1) },
        }.AddComponent<MeshRenderer>();
        quad.mesh = Mesh.square;
        quad.material = new Material("RoomQuad");
        quad.texture = texture;
        quad.visible = false;
        afterimageRenderers.Add(quad);
        afterimageTextures.Add(texture);
    }
}
