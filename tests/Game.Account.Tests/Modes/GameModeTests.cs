using Game.Account.Modes;
using Protos;

namespace Game.Account.Tests.Modes;

public sealed class GameModeTests
{
    [Theory]
    [InlineData(GameModeType.Trio3v3_Center, "trio3v3", GameModeType.Trio3v3)]
    [InlineData(GameModeType.Solo35pStd, "solo35", GameModeType.Solo35pStd)]
    [InlineData(GameModeType.Deathmatch3, "deathmatch3", GameModeType.Deathmatch3)]
    [InlineData(GameModeType.Arena_04_Duo, "arena_04_duo", GameModeType.Arena_04_Duo)]
    [InlineData(GameModeType.LocalVolcanoMatch, "train-volcano", GameModeType.Solo)]
    public void Keys_lead_back_to_a_mode(GameModeType mode, string key, GameModeType back)
    {
        Assert.Equal(key, mode.GameModeString());
        Assert.Equal(back, GameModeExtensions.GetModeFromString(key));
    }

    [Theory]
    [InlineData(GameModeType.Deathmatch, "game_mode_slot_deathmatch")]
    [InlineData(GameModeType.LegendaryWatch_Tests, "game_mode_slot_arena")]
    [InlineData(GameModeType.Arena_05_SoloFull, "game_mode_solo35")]
    [InlineData(GameModeType.Penta5v5, "game_mode_penta5v5")]
    public void Modes_are_called_after_their_teams(GameModeType mode, string key) => Assert.Equal(key, mode.GetNameKey());

    [Theory]
    [InlineData(ArenaType.Arena3, GameModeType.Train)]
    [InlineData(ArenaType.Arena_05_Solo10, GameModeType.Arena_05_Solo10)]
    public void Every_arena_has_a_practice_match(ArenaType arena, GameModeType mode) => Assert.Equal(mode, GameModeExtensions.GetGameModeFromArenaType(arena));

    [Theory]
    [InlineData(-1, -1, -1, true)]
    [InlineData(-1, 1, -1, false)]
    [InlineData(3, 3, 2, true)]
    [InlineData(4, -1, -1, false)]
    [InlineData(-1, -1, 3, false)]
    public void Items_keep_to_their_game_modes(int minTeam, int maxTeam, int minGuards, bool allowed)
    {
        var constraint = new ConfigItemGameModeConstraint { MinTeamSize = minTeam, MaxTeamSize = maxTeam, MinNumberOfGuards = minGuards };
        Assert.Equal(allowed, constraint.IsItemAllowedInGameMode(new DataGameMode { TeamSize = 3, NumberOfGuards = 2 }));
    }
}
