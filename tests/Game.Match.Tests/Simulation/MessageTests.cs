/*
 * Pins the byte layout of network records and a few rules that the match result records apply
 * themselves. The layout test hands records and their expected hex to Check, which relies on
 * Written and Read for the way out and back. The other tests use those two helpers directly or
 * look at a record's properties. A changed field order, width or encoding shows up as a different
 * hex string.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Testing;

namespace Game.Match.Tests.Simulation;

public sealed class MessageTests : RuntimeTest
{
    [Fact]
    public void Records_stand_on_the_wire_byte_by_byte()
    {
        // A string carries its length plus one in front, as two little-endian bytes: null is 0000,
        // the empty string 0100, and "1.0" is 0400 followed by three characters.
        Check(new GameNetworkPlayerReadyMsg(null, "", "1.0"), "0000 0100 0400312E30");
        Check(new GameNetworkCommunicationMsg("a", MsgLevel.Error), "020061 03");
        Check(new UniqueInteractionsStruct(true, 5, "a", null, SkillCategory.WeaponBow), "01 05 020061 0000 C900");
        Check(new MatchInitialStruct(-2, 20, 15, 1, 3), "FEFF 14 0F 01 03");
        // The unsigned 241 takes two bytes, F1 01, where small numbers take one. The closing 1 and
        // -1 both become 01, because a signed number is folded first: -1 to 1, 1 to 2, 2 to 4.
        Check(new SomeoneDiesStruct(241, "a", "cat", ChangeHealthOrigin.DamageBow, SkillRarity.Epic, 7, null, "owl", 8, 3, 2, 1, -1), "F101 020061 0400636174 6B 04 07 0000 04006F776C 0800 03 02 01 01");
        Check(new MatchStartTimeStruct(-1, 0.5, null, 3), "01 000000000000E03F 0000 06");
        Check(new StatusSyncData([EffectType.Stun], [new StackData(StackType.Snowball, 2)]), "02 02 02 01 04");
        Check(new LandingPositionData("owl", 3, true, Protos.PrestigeTitle.GrandMaster1, new Vector2(1, 0)), "04006F776C 03 01 02 0000803F 00000000");
        // The signed 241 is folded to 482 before it is packed, hence F1 F2 and not F1 01.
        Check(new SpeedChange(4200, 241), "6810 F1F2");
        // The height 5 is not sent. X and Z shrink to 16 bits each, with 200 at the top (FFFF) and
        // -200 at the bottom (0000).
        Check(new SimpleMovementState(new Vector3(200, 5, -200), 3), "FFFF 0000 06");
        Check(new SyncState(241, new PlayerState(new Vector3(1, 5, -2), 241, isMoving: false)), "F101 0000803F 000000C0 F101");
        // Movement is flagged in the top bit of the last number: 3 becomes 0x80000003, which needs
        // the prefix FB and four bytes.
        Check(new SyncState(1, new PlayerState(new Vector3(1, 5, -2), 3, isMoving: true)), "01 0000803F 000000C0 FB 03000080");
        Check(new MoveGameInput(Vector2.UnitY, 0x01020304), "BF 04030201");
        Check(new GameInputsMsg(new byte[] { 3, 0xBF, 4, 3, 2, 1 }), "03 BF 04030201");
        Check(new SpecialProperties { TargetNetId = -1, PlayerNetId = 1 }, "0000 00 00000000 00 00000000 00000000 00000000 01 000000000000000000000000 00 00000000 00 00000000 01 00000000 00");
    }

    [Fact]
    public void Only_the_number_of_status_shots_arrives()
    {
        // The first entry differs from the default in its duration, so the comparison below shows
        // that its content is not sent, only the count of three.
        var sent = new ProjectileProperties
        {
            StatusShootArray = [new StatusShootData(null, Duration: 5, null, null, default, default), default, default],
            VisualEffectWeapons = [VisualEffectWeapon.Freeze],
        };
        var read = Read<ProjectileProperties>(Written(sent));

        Assert.Equal(new StatusShootData[3], read.StatusShootArray);
        Assert.Equal(sent.VisualEffectWeapons, read.VisualEffectWeapons);
        Assert.Null(Read<BoomerangProperties>(Written(new BoomerangProperties { VisualEffectWeapons = [VisualEffectWeapon.Poison] })).VisualEffectWeapons);
    }

    [Fact]
    public void The_end_of_a_match_holds_as_much_as_fits()
    {
        // The constructor clamps to the width of each field, as the values are already cut before
        // anything is written: 300 kills become 255, -4 becomes 0, and 40,000 and -40,000 end at
        // the limits of a short.
        var ended = new MatchEndedStruct(
            rankPosition: 1, kills: 300, animalKills: -4, trophiesDelta: 40_000, gold: -40_000, chest: " ", teamSize: 1, timeSurvivedInSeconds: 100_000,
            deltaTrophies: 0, milesRan: 0, milesSwan: 0, medkitsUsed: 0, secondsStandStill: 0, killsData: ["owl"], chestSecondsToOpenOverride: -1,
            chestUnitsGained: 3, chestUnitsGainNeeded: 3, chestUnitsBonus: 0, hasMostKills: true, isPayingEnergy: false, gemsSpent: 0, trophiesDeltaBeforeProtection: 0);

        Assert.Equal((255, 0, short.MaxValue, short.MinValue), (ended.Kills, ended.AnimalKills, ended.TrophiesDelta, ended.Gold));
        Assert.False(ended.WonChest);
        Assert.True((ended with { Chest = "gold" }).WonChest);
        Assert.Equal(ended.TimeSurvivedInSeconds, Read<MatchEndedStruct>(Written(ended)).TimeSurvivedInSeconds);
    }

    /// <summary>
    /// In these cases a most valuable player needs more than one winner and no guard among them.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false, "guardfemale", "cat")]
    [InlineData(false, false, "cat")]
    [InlineData(false, true, "cat", "owl")]
    public void Teams_have_a_most_valuable_player(bool guardWon, bool hasMvp, params string[] winners)
    {
        var result = new MatchFinishedStruct { Winners = [.. winners.Select(static key => new MatchFinishedPlayerStruct { PlayerCharacterKey = key })] };
        Assert.Equal((guardWon, hasMvp), (result.GuardWon, result.HasMvp));
    }

    /// <summary>
    /// Spaces in the expected hex only group the fields. The second comparison is between bytes,
    /// not records, because some records lose data on purpose, such as the height of a position.
    /// </summary>
    private static void Check<T>(T record, string expected) where T : IWireRecord<T>
    {
        var bytes = Written(record);
        Assert.Equal(expected.Replace(" ", "", StringComparison.Ordinal), Convert.ToHexString(bytes));
        Assert.Equal(bytes, Written(Read<T>(bytes)));
    }

    private static byte[] Written<T>(T record) where T : IWireRecord<T>
    {
        var writer = new NetworkWriter();
        record.Write(writer);
        return writer.ToArray();
    }

    /// <summary>
    /// Bytes left over fail the test, so a reader that stops short of what was written is noticed
    /// even if its values look right.
    /// </summary>
    private static T Read<T>(byte[] bytes) where T : IWireRecord<T>
    {
        var reader = new NetworkReader(bytes);
        var record = T.Read(reader);
        Assert.Equal(0, reader.Remaining);
        return record;
    }
}
