using Game.Match.Players;

namespace Game.Match.Rulesets;

/// <summary>Decides what happens in a kind of match when it starts, when someone dies and when it ends.</summary>
public abstract partial class GameMatchBehaviour : DataAsset
{
    /// <summary>On the server, puts a player who was killed back into the match and revives him.</summary>
    public abstract void RequestRespawn(PlayerController player);
}
