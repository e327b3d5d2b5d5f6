/*
 * Moves index forward on a press by any player until the last picture, after which one more press
 * sets finished; Rewind starts over.
 */
namespace Zomvara;

/// <summary>Credits made of pictures. Each press shows the next one.</summary>
public sealed class SimpleCredits : ZVBase
{
    public int index;
    public bool finished;
    public Sprite[] sprites = [];
    public Image image = null!;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (finished || !ZVInput.anyPlayerPress)
            return;
        // With three sprites, two presses show sprites 1 and 2, and the third only sets finished,
        // without a sound. An empty array finishes at the first press.
        if (index + 1 >= sprites.Length)
        {
            finished = true;
            return;
        }
        image.sprite = sprites[++index];
        PlaySound("sndHammer", 1, ZVUtils.GetMixerGroup(MixerPath.MainMenu));
    }

    public void Rewind()
    {
        index = 0;
        finished = false;
        if (sprites.Length > 0)
            image.sprite = sprites[0];
    }
}
