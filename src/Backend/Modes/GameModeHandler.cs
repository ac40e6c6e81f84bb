using Backend.Hosting;
using Game.Account.Modes;
using Protos;

namespace Backend.Modes;

/// <summary>Uncovers game modes that a player may play. No configuration pays for that.</summary>
internal sealed class GameModeHandler(Visit visit) : IGameModes
{
    public async Task<RevealGameModeAnswer> RevealGameMode(RevealGameModeArgs args)
    {
        GameModeRules.Find(visit.Account, args.GameMode, visit.Now);
        return new RevealGameModeAnswer();
    }
}
