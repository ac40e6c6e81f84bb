/*
 * Loads the page after a short delay and sends load failures back through the same delayed path
 * until the attempts run out; missing resources bypass FailPage, so they are not retried.
 */
using Game.Platform.Logs;
using Game.Platform.Threads;

namespace Game.LiveOps.Popups;

/// <summary>Controls an announcement. If the page fails to load, there are two more attempts.</summary>
public sealed class PopupController(IPopupData popupData, IWebViewController view, IResourcesManager resources, ILogger logger) : BasePopupController(popupData, view, resources, logger)
{
    private const float SecondsBeforeLoad = 0.1f;
    private const int MostAttempts = 3;

    private int _attempts;

    public override void Load()
    {
        base.Load();
        Attach();
        LoadAfter(SecondsBeforeLoad);
    }

    protected override void FailPage(string error)
    {
        Logger.LogWarning($"[PopupTool] PopupController:OnPageFailedToLoad - {error}");
        if (IsPopupVisible)
        {
            Close();
        }
        else if (_attempts < MostAttempts)
        {
            // The count doubles as the delay: 1 second after the first failed load, 2 after the
            // second.
            LoadAfter(_attempts);
        }
        else
        {
            Logger.LogWarning($"[PopupTool] PopupController: Failed to load. Abort exhibition of popup {Id}");
            FailForGood(error);
        }
    }

    private void LoadAfter(float seconds) => MainThreadDispatcher.DispatchAfter(seconds, () =>
    {
        // Dispose may run during the delay, and another popup may then be using the shared view.
        if (!IsAttached)
            return;

        _attempts++;
        LoadPage();
    });
}
