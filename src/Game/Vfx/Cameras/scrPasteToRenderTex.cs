/*
 * Hands a camera picture to a caller. SetPasteTarget stores the texture and arms the effect; the
 * next Draw resizes that texture to the source, copies the picture and disarms, so a further copy
 * needs another call. The effect is on the camera while this component is enabled, and Reset
 * withdraws a request not yet drawn.
 */
namespace Zomvara;

/// <summary>Copies one finished picture of its camera, before any other effect, into a texture of whoever asks.</summary>
public sealed class scrPasteToRenderTex : ZVBase
{
    private readonly Paste paste = new();

    public RenderTexture? targetTexture => paste.into;
    public bool readyToPaste => paste.ready;

    protected override void OnEnable()
    {
        base.OnEnable();
        GetComponent<Camera>()?.AddEffect(paste);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        GetComponent<Camera>()?.RemoveEffect(paste);
    }

    public void SetPasteTarget(RenderTexture target)
    {
        paste.into = target;
        paste.ready = true;
    }

    public void Reset() => paste.ready = false;

    private sealed class Paste : ImageEffect
    {
        public RenderTexture? into;
        public bool ready;

        public override EffectOrder order => EffectOrder.Paste;
        public override bool changesNothing => !ready || into is null;
        /// <summary>
        /// Draw writes nothing to its target, so this has to stay true.
        /// </summary>
        public override bool keepsImage => true;

        public override void Draw(RenderTexture source, RenderTexture target)
        {
            into!.Resize(source.width, source.height);
            GraphicsDevice.Blit(source, into);
            ready = false;
        }
    }
}
