namespace Game.Match.WorldHud;

/// <summary>The kinds of players and objects that an announcement names.</summary>
public enum AnnouncementEntityType
{
    None = 0,
    Challenger = 1,
    Legendary = 2,
    ApexPredator = 3,
    Teammate = 4,
    Enemy = 5,
    You = 6,
    Place = 7,
}
