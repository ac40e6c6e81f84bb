/*
 * Routes live-ops actions along two separate paths. Typed actions with a payload go to the
 * executors given to the constructor, while popup actions are matched by name here and open a
 * screen, a door, a match or an inbox category. On both paths, a type or name that nothing matches
 * is ignored without an exception.
 */
using Game.LiveOps.Inbox;
using Game.LiveOps.Popups;
using Game.LiveOps.RemoteActions;
using Game.Screens.Home;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;

namespace Game.Screens.RemoteActions;

/// <summary>Executes certain types of actions that rules name.</summary>
public interface IRemoteActionExecutor : ILiveOpsActionExecutor
{
    /// <summary>
    /// The executors are asked in the order of the constructor's list and the first that answers
    /// true gets the action, so overlapping types make that order matter.
    /// </summary>
    bool CanExecuteAction(string actionType);
}

/// <summary>Passes an action to the first executor that knows its type, and opens the screens that popups name.</summary>
public sealed partial class RemoteActionExecutorDelegator(params IReadOnlyList<IRemoteActionExecutor> executors) : ILiveOpsActionExecutor, ILiveopsCallToAction
{
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial HomeDoors Doors { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    public void ExecuteLiveOpsAction(string actionType, string payload, int actionId) =>
        executors.FirstOrDefault(executor => executor.CanExecuteAction(actionType))?.ExecuteLiveOpsAction(actionType, payload, actionId);

    public void ExecutePopupAction(PopupAction action)
    {
        // Stands before the switch so that a refusal drops the action whatever its name, even the
        // toast of "mot"; nothing here keeps it for later.
        if (!Menus.MayLeave())
            return;

        switch (action.Name)
        {
            case "events":
                // Without an events door the tap does nothing, whereas "mot" shows a message in
                // that case.
                Doors.Events?.Enter();
                break;
            case "shop":
                Screens.Open<ShopViewController>().Forget();
                break;
            case "home":
                Menus.GoHome();
                break;
            case "gameplay":
                new PlayRoad().Play().Forget();
                break;
            // Matches only while the tower door exists; when it is null, the same name falls to
            // the unguarded case below, which shows the toast.
            case "mot" when Doors.Tower is { } tower:
                tower.Enter();
                break;
            case "mot":
                Wireframe.ShowMessage("connection_error", ToastMessageType.ForbiddenAction);
                break;
            case "inbox" or "inbox_news":
                InboxViewController.Visit(MailCategory.News).Forget();
                break;
            case "inbox_personal":
                InboxViewController.Visit(MailCategory.Personal).Forget();
                break;
            case "inbox_community":
                InboxViewController.Visit(MailCategory.Community).Forget();
                break;
            case "inbox_videos":
                InboxViewController.Visit(MailCategory.Videos).Forget();
                break;
        }
    }
}
