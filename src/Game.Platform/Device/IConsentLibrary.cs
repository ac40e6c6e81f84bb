namespace Game.Platform.Device;

/// <summary>
/// Decides whether the player must be asked for consent, and stores the answer. A program with such a library registers it in its runtime.
/// </summary>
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
