namespace Game.Match.Animals;

/// <summary>How renderers of animals are loaded. A/B tests can change it.</summary>
public sealed class CharacterLoading
{
    /// <summary>Whether to load in the background, so that screens stay responsive.</summary>
    public bool IsAsync { get; set; } = true;

    /// <summary>Whether to allow A/B tests to set <see cref="IsAsync"/> when a player logs in.</summary>
    public bool FollowsTests { get; set; } = true;

    /// <summary>Whether to keep loaded renderers until another screen replaces all others.</summary>
    public bool IsCached { get; set; } = true;
}
