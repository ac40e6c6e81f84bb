/*
 * Carries popup actions of the journey service from request to confirmation. Follow turns each new
 * state into a list of popups, and Run passes those due to _toShow unless they are already in
 * progress. ShowNext hands one popup to the popup tool, whose success and error events lead back
 * to OnShown and OnNotShown. A shown popup moves to _toConfirm, which is mirrored in a file, and
 * ConfirmAll works through that list until the service settles each entry. ShowLater spaces out
 * the popups after a result, and Dispose ends the pauses and loops through the shared token.
 */
using System.Text.Json;
using Game.LiveOps.Popups;
using Game.Platform.Logs;
using Game.Platform.Texts;
using Game.Platform.Threads;
using Protos;

namespace Game.LiveOps.Journeys;

/// <summary>Shows the popups that journeys request. Retries until the player has seen them, and then until the service has confirmed it.</summary>
public sealed class PopupActionExecutor : IDisposable
{
    private const string Kind = "popup";

    /// <summary>Errors after which a popup is not retried.</summary>
    private static readonly string[] FinalErrors = ["invalid-popupid", "resources-not-available"];

    /// <summary>Errors after which the popup tool itself keeps the popup and shows
    /// it later. A second request would open it on top of another screen.</summary>
    private static readonly string[] Delays = ["disabled-popup-by-game", "same-popup-requested", "popup-already-visible-and-duplicated-id-in-queue"];

    private readonly IPopupTool _tool;
    private readonly PlayerJourneyApi _api;
    private readonly PlayerJourneyConfig _config;
    private readonly PlayerJourneyAnalytics _analytics;
    private readonly ILogger _log;
    private readonly ConfirmationFile _file;
    private readonly CancellationTokenSource _end = new();

    /// <summary>
    /// Popups that wait for their turn, the oldest first. A popup leaves this queue when it is
    /// passed to the tool, not when it is seen.
    /// </summary>
    private readonly Queue<JourneyPopup> _toShow = [];
    /// <summary>
    /// Seen popups that the service has not settled yet. New entries go to the end, so the head
    /// stays in place while ConfirmAll works on it.
    /// </summary>
    private readonly List<JourneyPopup> _toConfirm;

    /// <summary>Popups that were passed to the popup tool, without a result so far.</summary>
    private readonly List<JourneyPopup> _asked = [];

    /// <summary>Actions that the service has confirmed. Older answers that still contain them may arrive later.</summary>
    private readonly HashSet<string> _confirmed = [];

    /// <summary>
    /// Popups of the latest state that had actions, including those not to be shown yet. Find needs
    /// it to match a result of the tool with its action.
    /// </summary>
    private List<JourneyPopup> _popups = [];
    private bool _isConfirming;
    private bool _isPausing;

    public PopupActionExecutor(IPopupTool tool, PlayerJourneyApi api, PlayerJourneyConfig config, PlayerJourneyAnalytics analytics, ILogger log, string folder, string playerId)
    {
        (_tool, _api, _config, _analytics, _log) = (tool, api, config, analytics, log);
        _file = new ConfirmationFile(folder, playerId, log);
        // Popups left over from the previous run are confirmed without being shown again, because
        // Run skips what is in this list.
        _toConfirm = [.. _file.Load()];
        MainThreadDispatcher.Dispatch(() => ConfirmAll().Forget());
        analytics.Send("popup-load-cache-confirm", ("cache-queue", config.IsOn(PlayerJourneyConfig.Flag.DescribeConfirmations) ? string.Join(',', _toConfirm) : null));
        tool.OnPopupShowSuccess += OnShown;
        tool.OnPopupShowError += OnNotShown;
    }

    public void Dispose()
    {
        // Ends the waits of ShowLater and ConfirmAll, and stops a ShowPopup that is already
        // dispatched but has not run.
        _end.Cancel();
        _tool.OnPopupShowSuccess -= OnShown;
        _tool.OnPopupShowError -= OnNotShown;
    }

    /// <summary>Applies the latest state of the service.</summary>
    public void Follow(DataPlayerJourney state)
    {
        // Returning here keeps the previous popups, so a result that arrives for one of them still
        // finds its action.
        if (state.Actions.Count == 0)
        {
            _log.LogInfo("PopupActionExecutor - no actions to load/execute");
            return;
        }

        _popups = [.. state.Actions.Where(static action => action.ActionType == Kind).Select(Convert).OfType<JourneyPopup>()];
        // Forgets confirmed ids that the service no longer asks to execute. With a and b confirmed
        // and a state that executes b and c, only b remains.
        _confirmed.IntersectWith(_popups.Where(static popup => popup.Execute).Select(static popup => popup.Id));
        if (_popups.Exists(popup => !_tool.IsPopupDownloaded(popup.PopupId)))
            Fetch();

        foreach (var popup in _popups.FindAll(static popup => popup.Execute))
            Run(popup);
    }

    /// <summary>Reads the popup of an action; null if the action is invalid.</summary>
    private JourneyPopup? Convert(JourneyAction action)
    {
        if (action.ActionId.Length == 0)
            return Refuse("the action id is null");

        if (action.Payload.Length == 0)
            return Refuse("json is null or empty");

        try
        {
            // A payload without an id is no conversion error: the id becomes an empty string, and
            // Run refuses it when the popup is to be executed.
            var popup = new JourneyPopup(action.ActionId, JsonText.Read<Payload>(action.Payload)?.Id ?? "", action.Execute);
            _analytics.Send("popup-convert-action-success");
            return popup;
        }
        catch (JsonException exception)
        {
            return Refuse(exception.Message, $"error to convert payload to popup format: {exception.Message} Payload:{action.Payload}");
        }

        // The reason goes to analytics; the longer line, which may contain the payload, goes only
        // to the log.
        JourneyPopup? Refuse(string reason, string? line = null)
        {
            _log.LogError($"PopupActionExecutor - {line ?? reason}");
            _analytics.Send("action-conversion-error", ("action-executor", "popup-action-executor"), ("error", reason));
            return null;
        }
    }

    /// <summary>Downloads the popups before they are needed.</summary>
    private void Fetch()
    {
        // One missing popup is enough to get here, but the tool receives the ids of the whole
        // state, not just the missing one.
        _tool.UpdatePopupList([.. _popups.Select(static popup => popup.PopupId)]);
        _analytics.Send("popup-update-popup-list", ("list-update", _config.IsOn(PlayerJourneyConfig.Flag.DescribePopups) ? string.Join(',', _popups) : null));
    }

    private void Run(JourneyPopup popup)
    {
        if (popup.PopupId.Length == 0)
        {
            _log.LogError("PopupActionExecutor - Popup id is null or empty");
            _analytics.Send("popup-id-null-or-empty");
        }
        else if (_confirmed.Contains(popup.Id) || _toConfirm.Contains(popup) || _asked.Contains(popup) || _toShow.Contains(popup))
        {
            Tell("popup-on-confirm-queue", "Popup already on a queue", popup);
        }
        else
        {
            // ShowNext takes the head of the queue, which may be an older popup, and does not wait
            // for a running pause. If A waits and B arrives, A is shown now and B after a later
            // call.
            Enqueue(popup);
            ShowNext();
        }
    }

    private void Enqueue(JourneyPopup popup)
    {
        Tell("popup-enqueue-action-to-show", "enqueuing to show", popup);
        _toShow.Enqueue(popup);
    }

    private void ShowNext()
    {
        if (!_toShow.TryDequeue(out var popup))
        {
            _analytics.Send("popup-queue-empty");
            return;
        }

        // Must come before the dispatch. If the result arrived first, Find would have nothing to
        // remove, and the late entry would make Run skip this popup from then on.
        _asked.Add(popup);
        MainThreadDispatcher.Dispatch(() =>
        {
            if (!_end.IsCancellationRequested)
                _tool.ShowPopup(popup.PopupId, null);
        });
        Tell("popup-id-send-to-popup-tool", "Show", popup);
    }

    private void OnShown(string popupId)
    {
        if (Find(popupId) is not { } popup)
            return;

        Tell("action-executed", "popup show success", popup);
        if (_toConfirm.Contains(popup))
        {
            Tell("popup-confirm-action-already-queued", "already waits to be confirmed", popup);
        }
        else
        {
            Tell("popup-enqueue-action-to-confirm", "enqueuing to confirm", popup);
            _toConfirm.Add(popup);
            // Saved before the request starts, so that a popup seen just before the game ends is
            // still confirmed at the next start.
            _file.Save(_toConfirm);
        }

        ConfirmAll().Forget();
        ShowLater().Forget();
    }

    private void OnNotShown(string popupId, string reason)
    {
        if (Find(popupId) is not { } popup)
            return;

        _log.LogError($"PopupActionExecutor - popup show error action id: {popup.Id} popup id: {popupId}");
        _analytics.Send("action-execution-failed", ("action-id", popup.Id), ("popup-id", popupId), ("reason", reason));
        if (Delays.Contains(reason))
        {
            // Find has just removed the popup. Putting it back makes Run ignore repeated requests
            // until the tool reports a result for it.
            _asked.Add(popup);
            return;
        }

        // A popup with a final error is not queued again; others go to the back. If A fails while
        // B waits, the order becomes B, A.
        if (FinalErrors.Contains(reason))
            _analytics.Send("popup-cant-retry", ("popup-id", popupId), ("error", reason));
        else if (!_toShow.Contains(popup))
            Enqueue(popup);

        ShowLater().Forget();
    }

    /// <summary>Finds the action that has requested this popup; null if another module has requested it.</summary>
    private JourneyPopup? Find(string popupId)
    {
        // The tool reports just the popup id, so all entries with this id are cleared, even if no
        // action matches below.
        _asked.RemoveAll(asked => asked.PopupId == popupId);
        var popup = _popups.Find(popup => popup.PopupId == popupId && popup.Execute);
        if (popup == null)
            _analytics.Send("popup-dont-exist-on-popup-list", ("popup-id", popupId));

        return popup;
    }

    private async Task ShowLater()
    {
        // Results that arrive during a pause share it, so one pause leads to one call of ShowNext.
        if (_isPausing)
            return;

        _isPausing = true;
        await GameTask.Delay(_config.PopupRetryTimeout, Engine.Clock.Real, _end.Token);
        _isPausing = false;
        ShowNext();
    }

    /// <summary>Confirms the seen popups one after the other. Failed confirmations
    /// are retried after a pause, after a match or at the next start.</summary>
    private async Task ConfirmAll()
    {
        // A second loop would send the same head twice. The running loop reads the list again
        // after each pass and so finds new entries itself.
        if (_isConfirming)
            return;

        _isConfirming = true;
        while (_toConfirm is [var popup, ..])
        {
            await GameTask.Until(() => !_api.IsPaused, _end.Token);
            var isSettled = await Confirm(popup);
            // After Dispose, even a successful answer leaves the file unchanged, so the popup is
            // loaded and confirmed again at the next start.
            _end.Token.ThrowIfCancellationRequested();
            if (isSettled)
            {
                _confirmed.Add(popup.Id);
                _toConfirm.Remove(popup);
                _file.Save(_toConfirm);
            }

            // A failed popup is still the head and is retried before the others. With 15 seconds,
            // three popups confirmed at the first attempt need two pauses, 30 seconds in all.
            if (_toConfirm.Count > 0)
                await GameTask.Delay(_config.PopupRetryTimeout, Engine.Clock.Real, _end.Token);
        }

        _isConfirming = false;
    }

    /// <returns>True if no further attempt is needed.</returns>
    private async Task<bool> Confirm(JourneyPopup popup)
    {
        try
        {
            await _api.ConfirmAction(popup.Id);
            Tell("action-confirmed-request-success", "confirmed with success", popup);
            return true;
        }
        catch (OperationCanceledException)
        {
            // Requests were paused between the wait in ConfirmAll and the call. The popup stays in
            // the list for another attempt.
            return false;
        }
        catch (ApiError error)
        {
            _analytics.Send("action-confirmed-request-failed", ("action-id", popup.Id));
            // Status 0 or 503 leads to another attempt. A 404, or a 200 with an unreadable body,
            // settles the popup, since repeating would not help.
            if (error.IsPassing)
                return false;

            _log.LogWarning($"error to confirm action actionId: {popup.Id} popupId: {popup.PopupId} StatusCode:{error.StatusCode} Description:{error.Message}");
            return true;
        }
    }

    private void Tell(string eventName, string line, JourneyPopup popup)
    {
        _log.LogInfo($"PopupActionExecutor - {line} action id: {popup.Id} popup id: {popup.PopupId}");
        _analytics.Send(eventName, ("action-id", popup.Id), ("popup-id", popup.PopupId));
    }

    private sealed record Payload(string? Id = null);
}
