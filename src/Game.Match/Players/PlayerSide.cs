namespace Game.Match.Players;

/// <summary>The relation of a player to the viewer.</summary>
public readonly record struct PlayerSide(
    bool IsHolder = false, bool IsSameTeam = false, bool IsHolderChild = false, bool IsGuard = false, bool IsBot = false, bool IsNpc = false, bool IsMinion = false, bool IsLegendary = false);
