using Game.Account.AbTests;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Blasts;
using Game.Screens.Home;

namespace Game.Screens.Blasts;

/// <summary>Leads from the home screen to the shooting gallery while a blast runs.</summary>
[Door(DoorPlace.Blast)]
public sealed partial class BlastDoor : Door
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameBlastClient Client { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly BlastReports _reports = new();
    private bool _isAsking;

    public override bool IsOpen => IsBlastPreValidated && Cache.HasActiveBlast && Cache.GetRemainingTime() > 0;
    public override long? Ends => (long?)Cache.Blast?.Scheduling?.EndDate;

    private MetagameBlastCache Cache => Caches.BlastCache;

    /// <summary>Whether blasts are switched on and the player has reached the league of live events.</summary>
    private bool IsBlastPreValidated => Caches.Account.IsBlastEnabled && Caches.PlayerCache.MaxLeague >= Caches.Account.Config.LiveOpsEventsConfig.MinPlayerLeague;

    public override void Enter()
    {
        _reports.Clicked();
        Screens.Open<BlastViewController>().Forget();
    }

    public override void OnSeen() => _reports.Impression();

    public override void Refresh()
    {
        if (IsBlastPreValidated && !_isAsking && (IsOpen ? Cache.HasOutdatedJackpot : !Cache.HasBeenRecentlyQueried))
            Ask().Forget();
    }

    private async Task Ask()
    {
        _isAsking = true;
        try
        {
            Cache.RenewTraceIDs();
            await Client.GetBlasts();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The door stays closed, and the player's next visit asks again.
            Log.Error($"[Blast Error] {failure.Message}");
        }
        finally
        {
            _isAsking = false;
        }
    }
}
