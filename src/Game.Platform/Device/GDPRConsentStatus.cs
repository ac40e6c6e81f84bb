namespace Game.Platform.Device;

/// <summary>The player's answer about the use of personal data.</summary>
public enum GDPRConsentStatus { ConsentUnknown = 0, ConsentNotApplicable = 1, ConsentGranted = 2, ConsentNotGranted = 3 }
