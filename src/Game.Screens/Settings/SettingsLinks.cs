namespace Game.Screens.Settings;

/// <summary>The web pages of this edition of the game. Where an address is empty, the game shows its own text, or hides the button.</summary>
public sealed partial class SettingsLinks : DataAsset
{
    [Field] public string PrivacyPolicy { get; private set; } = "";
    [Field] public string TermsOfService { get; private set; } = "";

    /// <summary>The state's page with the game's registration.</summary>
    [Field] public string ChinaPolicy { get; private set; } = "";
}
