using Game.Account.Routes;
using Protos;

namespace Game.Account.Modes;

/// <summary>Uncovers new modes of the play menu.</summary>
[Routes("metagame.gameModeHandler")]
public interface IGameModes
{
    /// <returns>What the player gets for looking.</returns>
    [RefusesByCode] Task<RevealGameModeAnswer> RevealGameMode(RevealGameModeArgs args);
}
