namespace Game.Match.Animals;

/// <summary>Creatures that are controlled by the game, not by a player.</summary>
public enum NpcEnum
{
    MaleGuard = 0,
    FemaleGuard = 1,
    MaleUniqueGuard = 2,
    FemaleUniqueGuard = 3,
    Joey = 4,
    RatMinion = 5,
    OxPecker = 6,
    BeeTurret = 7,
}
