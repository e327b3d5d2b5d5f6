namespace Zomvara;

/// <summary>The flare that somebody holds up to call for help.</summary>
public static class HelpFlare
{
    public static readonly Template Template = new(
        "VuzuzFire",
        static o =>
        {
            o.AddComponent<SheetSprite>(static s => s.sortingOrder = 20);
            o.AddComponent<SpriteAnimator>(static a =>
            {
                a.sheet = Resources.LoadSheet("Places/VuzuzFire");
                a.defaultClip = "VuzuzFire";
            });
        }
    );
}
