/*
 * Checks the remote configuration at the start and after each change, and shows a popup if the
 * message is enabled. Initialize creates the manager, whose Start subscribes Check and whose
 * OnDestroy unsubscribes it.
 */
using Game.Platform.Modules;
using Game.Platform.RemoteSettings;

namespace Game.Platform.Dialogs;

/// <summary>Shows an emergency message as soon as the remote configuration contains one.</summary>
public sealed class PanicSystem : AutoCreateManager<PanicSystem>
{
    public static PanicSystemConfig Config => RemoteConfig.Get<PanicSystemConfig>("VrelPanicMessage");

    public static void Initialize() => Create();

    protected override void Start()
    {
        RemoteConfig.Changed += Check;
        // Covers a configuration that was there before the subscription.
        Check();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        RemoteConfig.Changed -= Check;
    }

    private static void Check()
    {
        var config = Config;
        if (!config.Enabled)
            return;

        // Without an address there is nothing to choose, so one button is enough. Otherwise only
        // Yes opens the page.
        if (string.IsNullOrEmpty(config.RedirectToUrl))
            NativePopups.ShowMessage(config.Title, config.Message, config.PositiveButton);
        else
            NativePopups.ShowDialog(config.Title, config.Message, config.PositiveButton, config.NegativeButton, Redirect);

        void Redirect(NativeDialogResponse response)
        {
            if (response == NativeDialogResponse.Yes)
                NativePopups.ShowPage(config.RedirectToUrl);
        }
    }
}
