namespace Game.Screens.Bans;

/// <summary>The web pages that notices about a player's behaviour lead to.</summary>
public sealed partial class BanLinks : DataAsset
{
    /// <summary>How players are asked to treat each other.</summary>
    [Field] public string FairPlay { get; private set; } = "";

    /// <summary>What happens to those who cheat.</summary>
    [Field] public string Cheating { get; private set; } = "";

    /// <summary>Where players object to what was decided about them.</summary>
    [Field] public string Appeals { get; private set; } = "";

    /// <summary>Where people find somebody who listens.</summary>
    [Field] public string Hotline { get; private set; } = "";
}
