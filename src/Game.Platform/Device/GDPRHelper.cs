/*
 * Passes calls and events between the program and an optional IConsentLibrary. Listeners holds the
 * subscribers and the Initialized flag, so handlers can be added before or after Initialize
 * connects it to the library. Without a library the queries return false or ConsentUnknown, and
 * GrantConsent does nothing.
 */
namespace Game.Platform.Device;

/// <summary>Access to the consent library. Without one, players are not asked.</summary>
public static partial class GDPRHelper
{
    public static event Action<GDPRConsentStatus> OnConsentResolvedAction
    {
        add => State.ConsentResolved += value;
        remove => State.ConsentResolved -= value;
    }

    public static event Action<bool> OnShouldAskForConsentUpdatedAction
    {
        add => State.ShouldAskUpdated += value;
        remove => State.ShouldAskUpdated -= value;
    }

    public static bool Initialized => State.Initialized;

    [Dependency] private static partial Listeners State { get; }
    [Dependency] private static partial IConsentLibrary? Library { get; }

    public static void Initialize() => State.Initialize(Library);

    public static bool ShouldAskForConsent() => Library?.ShouldAskForConsent ?? false;
    public static void GrantConsent() => Library?.GrantConsent();
    public static bool UserIsInGDPRCountry() => Library?.UserIsInGDPRCountry ?? false;
    public static GDPRConsentStatus GetCurrentConsentStatus() => Library?.CurrentConsentStatus ?? GDPRConsentStatus.ConsentUnknown;

    private sealed class Listeners
    {
        public event Action<GDPRConsentStatus>? ConsentResolved;
        public event Action<bool>? ShouldAskUpdated;

        public bool Initialized { get; private set; }

        public void Initialize(IConsentLibrary? library)
        {
            if (Initialized)
                return;

            // Set before the library is checked or started, so it becomes true even without one,
            // and a repeated or nested call cannot subscribe twice.
            Initialized = true;
            if (library == null)
                return;

            // Both events are connected before the library starts, so that answers raised during
            // its Initialize reach the listeners.
            library.ConsentResolved += status => ConsentResolved?.Invoke(status);
            library.ShouldAskForConsentUpdated += shouldAsk => ShouldAskUpdated?.Invoke(shouldAsk);
            library.Initialize();
        }
    }
}
