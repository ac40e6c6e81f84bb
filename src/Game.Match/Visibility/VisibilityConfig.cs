namespace Game.Match.Visibility;

/// <summary>The rules of one hiding place. Two characters are in the same place if they hold the same object.</summary>
public sealed partial class VisibilityConfig : DataAsset
{
    [Dependency] private partial Counter Shared { get; }

    private int _id = -1;

    [Field] public VisibilityType Type { get; set; }

    /// <summary>Whether characters in the same place see each other.</summary>
    [Field] public bool CanSeeInside { get; set; }

    /// <summary>Whether a character is visible for a while after an action.</summary>
    [Field] public bool SetVisibleAfterAction { get; set; }

    /// <summary>Whether characters in the same place only see each other within their radius for its type.</summary>
    [Field] public bool IsVisibleByRadius { get; set; }

    /// <summary>Whether the place only marks its type, without hiding anybody.</summary>
    [Field] public bool IgnoreVisibilityCheck { get; set; }

    /// <summary>The id of the place, unique in this program. It is assigned when it is first read.</summary>
    public int Id => _id >= 0 ? _id : _id = Shared.Next++;

    private sealed class Counter
    {
        public int Next { get; set; }
    }
}
