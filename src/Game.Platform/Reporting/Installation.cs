using System.Globalization;

namespace Game.Platform.Reporting;

/// <summary>Identifies this installation of the game, with the date of its first start.</summary>
public sealed partial class Installation
{
    [Dependency] private partial PreferenceStore Preferences { get; }

    private const string IdKey = "Installation.Id";
    private const string DateKey = "Installation.Date";
    private const string SessionsKey = "Installation.Sessions";

    public Installation()
    {
        SessionCount = Preferences.GetInt(SessionsKey) + 1;
        Preferences.SetInt(SessionsKey, SessionCount);
        if (!Preferences.Has(IdKey))
        {
            Preferences.SetString(IdKey, Guid.NewGuid().ToString());
            Preferences.SetString(DateKey, Runtime.Current.Time.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
        }

        FirstInstallId = Preferences.GetString(IdKey);
        ActivationDate = Preferences.GetString(DateKey);
        Preferences.Save();
    }

    /// <summary>A random id, created at the first start.</summary>
    public string FirstInstallId { get; }

    /// <summary>The day of the first start.</summary>
    public string ActivationDate { get; }

    /// <summary>The number of starts, including the present one.</summary>
    public int SessionCount { get; }

    public bool IsFirstSession => SessionCount == 1;
}
