namespace Zomvara;

/// <summary>Oneshots of one row that have to be hit at the same time. Each has a copy of this value, but all share the same list.</summary>
public struct OneshotFriendGroup
{
    public List<BeatOneshot>? friends;
    public bool hasFreezeshot;

    /// <summary>For how many crotchets the freezeshot of the group waits.</summary>
    public float delay;
}
