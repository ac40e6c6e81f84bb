namespace Engine.Ui;

/// <summary>What happens to text that has no room.</summary>
public enum TextOverflow
{
    /// <summary>It sticks out.</summary>
    Overflow,

    /// <summary>Lines without room are left out.</summary>
    Truncate,

    /// <summary>The last line that fits ends in three dots.</summary>
    Ellipsis,
}
