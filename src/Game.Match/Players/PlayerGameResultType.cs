namespace Game.Match.Players;

/// <summary>The result of a match for a player.</summary>
public enum PlayerGameResultType : byte
{
    InGame = 0,
    Winner = 1,
    Loser = 2,
    Draw = 3,
}
