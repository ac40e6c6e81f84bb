namespace Game.Screens.Bans;

/// <summary>The web pages that notices about a player's behaviour lead to.</summary>
public sealed partial class BanLinks : DataAsset
{
    /// <summary>The rules of conduct.</summary>
    [Field] public string FairPlay { get; private set; } = "";

    /// <summary>The consequences of cheating.</summary>
    [Field] public string Cheating { get; private set; } = "";

    /// <summary>The page on which players appeal against a ban or a notice.</summary>
    [Field] public string Appeals { get; private set; } = "";

    /// <summary>Hotlines for people in distress.</summary>
    [Field] public string Hotline { get; private set; } = "";
}
