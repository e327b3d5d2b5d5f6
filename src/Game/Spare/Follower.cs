namespace Zomvara;

/// <summary>Stays where another object is, without being part of it.</summary>
public sealed class Follower : Component
{
    public Transform? targetToFollow;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (!targetToFollow.Exists())
            return;
        transform.position = targetToFollow.position;
        transform.rotation = targetToFollow.rotation;
    }
}
