namespace Game.Match.Visibility;

/// <summary>How one area hides who is in it. Two characters are in the same area when they hold the same object.</summary>
public sealed partial class VisibilityConfig : DataAsset
{
    [Dependency] private partial Counter Shared { get; }

    private int _id = -1;

    [Field] public VisibilityType Type { get; set; }

    /// <summary>Whoever is in the same area sees everybody there.</summary>
    [Field] public bool CanSeeInside { get; set; }

    /// <summary>Who acts is seen for a while.</summary>
    [Field] public bool SetVisibleAfterAction { get; set; }

    /// <summary>Whoever is in the same area sees as far as his own radius for its type.</summary>
    [Field] public bool IsVisibleByRadius { get; set; }

    /// <summary>Gives its type, but hides nobody.</summary>
    [Field] public bool IgnoreVisibilityCheck { get; set; }

    /// <summary>Given at the first question, and never again to another area.</summary>
    public int Id => _id >= 0 ? _id : _id = Shared.Next++;

    private sealed class Counter
    {
        public int Next { get; set; }
    }
}
