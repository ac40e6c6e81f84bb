namespace Game.Platform.Device;

/// <summary>Knows whether the player must be asked for consent, and keeps the answer; a program that has one puts it into its runtime.</summary>
public interface IConsentLibrary
{
    event Action<GDPRConsentStatus> ConsentResolved;
    event Action<bool> ShouldAskForConsentUpdated;

    bool ShouldAskForConsent { get; }
    bool UserIsInGDPRCountry { get; }
    GDPRConsentStatus CurrentConsentStatus { get; }

    void Initialize();
    void GrantConsent();
}
