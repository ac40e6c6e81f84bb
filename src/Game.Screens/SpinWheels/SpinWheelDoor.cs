using Game.Account.AbTests;
using Game.LiveOps.Modules;
using Game.Metagame;
using Game.Screens.Home;
using Game.Screens.LiveOps;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.SpinWheels;

/// <summary>The button at home that opens the prize wheels. It shows while the player has a ticket.</summary>
[Door(DoorPlace.SpinWheel)]
internal sealed partial class SpinWheelDoor : Door
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial LiveOpsModulesProvider Modules { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial SpinWheelReports Reports { get; }

    /// <summary>The wheels' module, which is set when the player comes home for the first time.</summary>
    private readonly Observable<IWheelModule?> _module = new();

    public override bool IsOpen => Caches.Account.IsSpinWheelEnabled && Wheels != null;

    /// <summary>Shows a badge for a free spin.</summary>
    public override int News => _module.Value?.PassiveWheels?.Any(static wheels => wheels.FreeWheel is { Tickets.Count: > 0 }) == true ? 1 : 0;

    private GroupedWheelMetadata? Wheels => _module.Value?.PassiveWheels?.FirstOrDefault(static wheels => wheels is { FreeWheel.Tickets.Count: > 0 } or { PremiumWheel: not null });

    public override void Enter()
    {
        if (Wheels is { } wheels)
            _module.Value!.ShowPassiveWheel(wheels.Id, Excuse).Forget();
    }

    public override void Refresh()
    {
        if (!Caches.Account.IsSpinWheelEnabled)
            return;

        Modules.RefreshWheels();
        _module.Value = Modules.GetSpinWheelModule();
    }

    public override void OnSeen()
    {
        if ((Wheels?.FreeWheel ?? Wheels?.PremiumWheel) is { } wheel)
            Reports.Offer(wheel);
    }

    private void Excuse(string error)
    {
        Log.Error("Failed to show passive wheel from liveops sdk: " + error);
        Wireframe.ShowMessage("unknown_error", ToastMessageType.Error);
    }
}
