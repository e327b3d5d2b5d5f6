using Zomvara.Engine;

namespace Zomvara;

public partial class ZVRoom
{
    /// <summary>The room's decorations hang here.</summary>
    public Transform spriteContainer => field ??= new GameObject("Sprites", transform).transform;
}
