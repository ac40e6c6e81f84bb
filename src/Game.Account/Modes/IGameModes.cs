using Game.Account.Routes;
using Protos;

namespace Game.Account.Modes;

/// <summary>Reveals new modes in the play menu.</summary>
[Routes("metagame.gameModeHandler")]
public interface IGameModes
{
    /// <returns>The reward for looking at the mode.</returns>
    [RefusesByCode] Task<RevealGameModeAnswer> RevealGameMode(RevealGameModeArgs args);
}
