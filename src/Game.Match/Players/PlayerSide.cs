namespace Game.Match.Players;

/// <summary>What a player is to the one who looks at him.</summary>
public readonly record struct PlayerSide(
    bool IsHolder = false, bool IsSameTeam = false, bool IsHolderChild = false, bool IsGuard = false, bool IsBot = false, bool IsNpc = false, bool IsMinion = false, bool IsLegendary = false);
