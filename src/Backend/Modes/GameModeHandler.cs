/*
 * Pays the reward for a new game mode once per account, by keeping the keys of paid modes in
 * NewModeRecord. Without a plan, or if the mode is paid or never new, the answer is empty instead
 * of an error.
 */
using Backend.Hosting;
using Game.Account.Modes;
using Game.Account.Rewards;
using Protos;

namespace Backend.Modes;

/// <summary>Unlocks game modes, and gives the reward for each once.</summary>
internal sealed class GameModeHandler(Visit visit) : IGameModes
{
    public async Task<RevealGameModeAnswer> RevealGameMode(RevealGameModeArgs args)
    {
        var mode = GameModeRules.Find(visit.Account, args.GameMode, visit.Now).Key;
        var record = visit.Account.Get<NewModeRecord>();
        if (visit.GetPlan<NewModePlan>() is not { } plan || record.Data.Paid.Contains(mode) || !GameModeRules.IsEverNew(visit.Account, mode, visit.Now))
            return new RevealGameModeAnswer();

        record.Data.Paid.Add(mode);
        record.Touch();
        return new RevealGameModeAnswer { Rewards = { RandomRewards.Earn(visit.Account, plan.Rewards, visit.Now, visit.Random) } };
    }
}
