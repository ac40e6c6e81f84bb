namespace Game.Match.Players;

/// <summary>How a match ended for a player.</summary>
public enum PlayerGameResultType : byte
{
    InGame = 0,
    Winner = 1,
    Loser = 2,
    Draw = 3,
}
