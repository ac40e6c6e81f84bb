namespace Game.Match.Rulesets;

/// <summary>The number of players, teams and guards in an offline match.</summary>
public sealed partial class ServerConfigData : DataAsset
{
    [Field] public int NumTeams { get; set; } = 20;
    [Field] public int PlayersPerTeam { get; set; } = 1;
    [Field] public int NumGuards { get; set; } = 15;

    public int MaxPlayers => NumTeams * PlayersPerTeam;
    public int MaxGuards => NumGuards;
}
