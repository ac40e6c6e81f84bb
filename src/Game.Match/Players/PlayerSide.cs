namespace Game.Match.Players;

/// <summary>What a player is to the one who looks at him.</summary>
public readonly record struct PlayerSide(bool IsHolder, bool IsSameTeam, bool IsHolderChild, bool IsGuard, bool IsBot, bool IsNpc);
