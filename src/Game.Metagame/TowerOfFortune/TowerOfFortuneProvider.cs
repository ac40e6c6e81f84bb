using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.TowerOfFortune;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.TowerOfFortune;

/// <summary>Climbs the tower of fortune together with the server.</summary>
/// <remarks>What the player does shows in the account at once, also what he pays. If the server refuses, the account is as before when the task fails.</remarks>
public sealed partial class TowerOfFortuneProvider
{
    private const int Doors = 4;

    [Dependency] private static partial ITowerOfFortune Tower { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial TowerOfFortuneCache Cache { get; }
    [Dependency] private partial TowerOfFortuneCharger Charger { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial AccountRefresh Truth { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }

    private PlayerAccount Account => Caches.Account;

    /// <summary>What the next climb costs; none without a tower.</summary>
    public TofCurrencySpec? EntryCost => TowerRules.FindRunning(Account, Caches.Clock.Now()) is { } tower ? TowerRules.GetEntryCost(Account, tower, Caches.Clock.Now()) : null;

    /// <summary>What the guard wants for another try; none without a tower.</summary>
    public TofCurrencySpec? ContinueCost => Cache.Tower is { } tower ? TowerRules.GetContinueCost(Account, tower) : null;

    /// <summary>The tower stands open to this player, and everything that it shows is there.</summary>
    public bool CanShowToF(bool requiresFreeEntry) =>
        TowerRules.IsOpen(Account, Caches.Clock.Now()) && Downloads is not { HasAssetsToDownload: true } && (!requiresFreeEntry || Cache.RemainingFreeEntries > 0);

    /// <summary>Asks how the tower is, and how far the player has come.</summary>
    /// <exception cref="RequestException">The server did not tell.</exception>
    public async Task Update() => Cache.UpdateCache(await Tower.GetPlayerTowerOfFortune());

    /// <summary>Pays, and begins a climb.</summary>
    /// <exception cref="RequestException">There is no tower, the player is on his way, lacks money, or the server refused.</exception>
    public Task StartTowerOfFortune() => InFlight.Once(new Step("start"), async () =>
    {
        var (now, reset) = (Caches.Clock.Now(), Cache.NextEntryIntervalResetTime);
        if (TowerRules.FindRunning(Account, now) is not { } tower || TowerRules.IsClimbing(Account))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot enter the tower.");

        PlayerPreferences.TowerPlaythrough = Guid.NewGuid().ToString();
        Pay(TowerRules.GetEntryCost(Account, tower, now), "StartTowerOfFortune");
        TowerRules.Start(Account, tower, now);
        PlayerPreferences.TowerGuardDoor = -1;
        await Agree(Tower.StartTowerOfFortune());
        await Task.WhenAny(Update());

        // The server may have counted this entry to another day, and taken another price.
        if (reset != Cache.NextEntryIntervalResetTime)
            await Task.WhenAny(Truth.Fetch());
    });

    /// <summary>Opens a door.</summary>
    /// <returns>What was behind it, then what is behind the others that can be opened.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<IReadOnlyList<Reward>> ChooseCard(int door) => InFlight.Once<IReadOnlyList<Reward>>(new Step("choose"), async () =>
    {
        var rewards = (await Agree(Tower.ChooseCard())).Rewards;
        PlayerPreferences.TowerGuardDoor = rewards[0].IsBomb ? door : -1;
        TowerRules.Take(Account, rewards[0]);
        return rewards;
    });

    /// <summary>Pays the guard, and lets the player try the floor again.</summary>
    /// <exception cref="RequestException">The tower has ended, no guard is there, the player lacks money, or the server refused.</exception>
    public Task ContinuePlaying() => InFlight.Once(new Step("continue"), async () =>
    {
        if (TowerRules.FindRunning(Account, Caches.Clock.Now()) is not { } tower || Cache.Status.GameState != TofState.Continue)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no guard to pass.");

        Pay(TowerRules.GetContinueCost(Account, tower), "ContinueTowerOfFortune");
        TowerRules.Continue(Account);
        await Agree(Tower.ContinuePlaying());
    });

    /// <summary>Ends the climb.</summary>
    /// <returns>What the player has brought home, which his account has now.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> FinishTowerOfFortune() => InFlight.Once(new Step("finish"), async () =>
    {
        TowerRules.Finish(Account, losesRewards: false);
        var rewards = (await Agree(Tower.FinishTowerOfFortune(new DefaultBoolArgs()))).Rewards;
        PlayerPreferences.TowerGuardDoor = -1;
        return Rewards.AddRewardsToCaches(Caches, rewards);
    });

    /// <summary>The door behind which the player has met the guard of his floor, from 0; below that, he has met none.</summary>
    /// <remarks>If word of it was lost on its way, any door takes its place, and keeps it.</remarks>
    public int FindGuardDoor()
    {
        if (!TowerRules.IsClimbing(Account) || !Cache.Status.FloorFirstTryUsed)
            return -1;

        if (PlayerPreferences.TowerGuardDoor is < 0 or >= Doors)
            PlayerPreferences.TowerGuardDoor = Runtime.Current.Random.Next(Doors);

        return PlayerPreferences.TowerGuardDoor;
    }

    private void Pay(TofCurrencySpec cost, string source)
    {
        if (Charger.TryPaying(cost, source) > 0)
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"The player lacks {cost.Type}.");
    }

    /// <summary>Whoever hears of a refusal finds the account as the server has it.</summary>
    private async Task<T> Agree<T>(Task<T> request)
    {
        try
        {
            return await request;
        }
        catch (RequestException refusal) when (refusal.IsRefusal)
        {
            await Task.WhenAny(Truth.Fetch());
            throw;
        }
    }

    private sealed record Step(string Name);
}
