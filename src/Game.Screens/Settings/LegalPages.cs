/*
 * Opens a legal text as a web page, and shows the game's own popup instead when the link is empty
 * or WebPage.Open returns false, so a reader gets a text in both cases.
 */
using Game.Platform.Dialogs;

namespace Game.Screens.Settings;

/// <summary>Opens the legal texts, such as the terms of service.</summary>
public sealed partial class LegalPages
{
    [Dependency] private partial SettingsLinks Links { get; }
    [Dependency] private partial Screens Screens { get; }

    public void ReadPrivacyPolicy() => Read(Links.PrivacyPolicy, "privacy_policy");
    public void ReadTermsOfService() => Read(Links.TermsOfService, "terms_of_service");

    private void Read(string link, string titleKey)
    {
        if (link.Length == 0 || !WebPage.Open(link))
            Screens.Open<LegalPageViewController>(new LegalPage(titleKey)).Forget();
    }
}
