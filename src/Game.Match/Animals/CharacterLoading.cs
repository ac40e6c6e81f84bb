namespace Game.Match.Animals;

/// <summary>How what shows a character comes from the content. Tests with players may change it.</summary>
public sealed class CharacterLoading
{
    /// <summary>Screens go on while it is read.</summary>
    public bool IsAsync { get; set; } = true;

    /// <summary>The makers may decide about <see cref="IsAsync"/> when a player logs in.</summary>
    public bool FollowsTests { get; set; } = true;

    /// <summary>It stays for the next who asks, until another screen takes the place of all others.</summary>
    public bool IsCached { get; set; } = true;
}
