using Engine.Ui;
using Game.Platform.Clock;
using Game.Screens.Navigation;

namespace Game.Screens.Startup;

/// <summary>Tells the player why the game cannot go on.</summary>
[Screen]
public sealed partial class NoticeViewController : PopupController<NoticeView, Notice>
{
    private const float BlinkSeconds = 1;

    /// <summary>Replaces the notice with which the popup was opened.</summary>
    [Bind] public partial Notice? Latest { get; set; }

    public Notice Notice => Latest ?? Model;

    [Bind] public string Heading => Notice.Heading;
    [Bind] public string Title => Notice.Title;
    [Bind] public string Message => Notice.Message;
    [Bind] public string Icon => Notice.Icon;
    [Bind] public string ButtonText => Notice.ButtonKey is { } key ? Localize(key) : "";
    [Bind] public string TimeLeft => Notice.MinutesLeft is > 0 and var minutes ? Localize("maintenance_minutes", minutes) : "";

    /// <summary>Ignores the back key: the notice stays until its reason is gone.</summary>
    protected override void OnBackPressed()
    {
    }

    [Handler]
    private void Press()
    {
        if (Notice.Press())
            Close();
        else
            ViewInstance.StartRoutine(Blink());
    }

    /// <summary>Hides the popup for a moment: the press was noticed, but nothing has changed.</summary>
    private IEnumerator<Wait> Blink()
    {
        Hide();
        yield return Wait.Seconds(BlinkSeconds);
        Show();
    }

    [Sample] private static Notice Sample() => new MaintenanceNotice(new Dictionary<string, string> { ["maintenanceUntilUnix"] = $"{Runtime.Current.Time.UtcNow.TotalSeconds() + 750}" });
}
