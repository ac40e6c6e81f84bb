/*
 * Checks how ability graphs read, compute and keep values. Each test writes a small graph as XML,
 * runs it in an AbilityWorld and reads back what the graph stored under a key, or where the animal
 * moved. Storing a result as persistent data is how a value inside a run gets out to the test. A
 * world made with 0 has no clients, and the test about other players asks for one.
 */
using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Tests.Abilities;

public sealed class ValueTests
{
    /// <summary>A value of another type counts as missing, a parameter ignores writes, and a reference returns its node's value.</summary>
    [Theory]
    [InlineData("#damage", 40)]
    [InlineData("#current", 55)]
    [InlineData("#number", 0)]
    [InlineData("#fixed", 3)]
    [InlineData("#same", 55)]
    [InlineData("#unset", 0)]
    [InlineData("8", 8)]
    public void Ports_read_what_they_are_wired_to(string port, int value)
    {
        // The flow first sets Damage to 55, then tries to write 9 into the fixed parameter, and
        // only then reads the port. So "#damage" still gives the 40 from the start of the run,
        // "#current" and the reference to it give 55, "#fixed" stays 3, and the float parameter
        // read as an integer gives 0.
        using var world = new AbilityWorld(0, $"""
            <AbilityGraphItem start='#change'>
              <data>
                <IntNode name='unset'/>
                <NetworkDataIntNode name='damage' key='Damage'/>
                <ParameterNetworkIntDataNode name='current' key='Damage'/>
                <ParameterFloatDataNode name='number' value='6'/>
                <ParameterIntDataNode name='fixed' value='3'/>
                <ReferenceIntNode name='same' reference='#shared'/>
              </data>
              <references><AddReferenceNode name='shared' reference='#current'/></references>
              <flow>
                <SetNetworkDataIntNode name='change' key='Damage' value='55' next='#write'/>
                <CacheValueNode name='write' int='9' intTo='#fixed' next='#read'/>
                <WritePersistentDataIntNode name='read' key='read' value='{port}'/>
              </flow>
            </AbilityGraphItem>
            """);
        var data = new NetworkData();
        // The 40 must be in the data before the run starts, because the first node overwrites it.
        data.Set(40, NetworkDataType.Damage);
        world.Run(data: data);
        world.Match.Ticks(1);
        Assert.Equal(value, world.Left("read"));
    }

    [Fact]
    public void An_aim_points_along_the_ground()
    {
        using var world = new AbilityWorld(0, """
            <AbilityGraphItem start='#ahead'>
              <data><TransformDirectionConsideringAimNode name='aim' range='2'/></data>
              <flow><MovementForceNode name='ahead' direction='#aim' force='20' type='AnimationMove'/></flow>
            </AbilityGraphItem>
            """);
        // The aim has two components, and its second one is the world's Z. A mix-up with the
        // height would show as a change of Y below.
        world.OnServer(() => world.Abilities.MovementController!.ForceAimRotation(new Vector2(0, 1)));
        world.Run();
        world.Match.Ticks(6);
        // The range along Z is wide because only the direction matters, while the height may
        // change by no more than 0.1.
        Assert.InRange(world.Abilities.Transform.Position.Z, 0.5f, 20);
        Assert.Equal(0, world.Abilities.Transform.Position.Y, 0.1f);
    }

    /// <summary>Each run starts with the values that the graph's file has.</summary>
    [Fact]
    public void Runs_of_a_graph_share_nothing_but_what_they_leave()
    {
        // The first node stores the value before the second sets it to 5. The wait keeps the run
        // alive, so that another one can start in the middle of it.
        using var world = new AbilityWorld(0, """
            <AbilityGraphItem start='#before'>
              <data><IntNode name='value'/></data>
              <flow>
                <WritePersistentDataIntNode name='before' key='before' value='#value' next='#set'/>
                <CacheValueNode name='set' int='5' intTo='#value' next='#wait'/>
                <WaitSecondsNode name='wait' seconds='0.2' next='#after'/>
                <WritePersistentDataIntNode name='after' key='after' value='#value'/>
              </flow>
            </AbilityGraphItem>
            """);
        world.Run();
        world.Match.Ticks(2);
        // At 20 ticks a second, the wait of 0.2 seconds takes 4 ticks, so after 2 the first run is
        // still waiting with its 5. If both runs shared the node, this one would store 5 as
        // "before".
        world.Run();
        Assert.Equal(0, world.Left("before"));
        // The value has to outlast the wait within its own run, so 5 is expected once "after"
        // appears.
        world.TicksUntil("after");
        Assert.Equal(5, world.Left("after"));
    }

    [Fact]
    public void Booleans_that_runs_leave_reach_the_other_players()
    {
        // The graph loads the stored boolean into its node and sets it to true only when it was
        // not true yet, through the otherwise branch.
        const string graph = """
            <AbilityGraphItem start='#get'>
              <data><BoolNode name='charged'/></data>
              <flow>
                <GetPersistentDataBoolNode name='get' key='charged' value='#charged' next='#if'/>
                <IfBool name='if' test='#charged' otherwise='#charge'/>
                <WritePersistentDataBoolNode name='charge' key='charged' value='true'/>
              </flow>
            </AbilityGraphItem>
            """;
        using var world = new AbilityWorld(1, graph);
        world.Match.Clients[0].Run(() => world.Own.RunAbility(0, null));
        world.Run();
        world.Match.Ticks(5);
        // TryGetPersistentData tells a missing key from a stored false, so the client must really
        // hold the value.
        Assert.True(world.Own.TryGetPersistentData(0, "charged", out var charged));
        Assert.Equal((true, true), (charged, world.Left("charged")));
    }

    /// <summary>One graph computes all cases, and stores their results for the test.</summary>
    [Fact]
    public void Graphs_reckon()
    {
        (string Value, string Type, object? Expected)[] cases =
        [
            ("<SumNodeInt entry='2147483647' by='1'/>", "Int", int.MinValue),
            ("<SumNodeFloat entry='3' by='0.5' when='false'/>", "Float", 3f),
            ("<MultiplicationNodeInt entry='-7' by='1.5'/>", "Int", -10),
            ("<DivisionNodeInt entry='7' by='2'/>", "Float", 3.5f),
            ("<DivisionNodeFloat entry='7' by='0' when='false'/>", "Float", 0f),
            ("<SqrDistanceNode a='0 0 0' b='3 4 0'/>", "Float", 25f),
            ("<VectorDotNode a='1 2 3' b='4 5 6'/>", "Float", 32f),
            ("<ClampFloatNode value='12' min='0' max='10'/>", "Float", 10f),
            ("<CastIntToShortNode value='40000'/>", "Short", -25536),
            ("<RoundToInt value='2.5'/>", "Int", 2),
            ("<CastSecondsToTicksNode value='0.051'/>", "Int", 2),
            ("<SecondsToTickNode value='2000'/>", "Short", -25536),
            ("<ParseTicksToSecondsNode value='30'/>", "Float", 1.5f),
            ("<CompareIntegerNode entry='2147483647' with='2147483646' is='GreaterThan'/>", "Bool", true),
            ("<CompareFloatNode entry='1' with='1.0000001' is='EqualTo'/>", "Bool", false),
            ("<EqualsBiomeTypeNode entry='Water' with='Water' negate='true'/>", "Bool", false),
            ("<LogicalOperatorNode operator='Xor' negateFirst='true'/>", "Bool", true),
            ("<ContainsStringNode entry='Fire' value='fire'/>", "Bool", false),
            ("<SelectIntegerNode chooseFirst='false' first='1' second='2'/>", "Int", 2),
            ("<ReturnFloatFromLogicResultNode first='1' second='2'/>", "Float", 2f),
            ("<RandomFloatNode a='2' b='2'/>", "Float", 2f),
            ("<GetWidthByAngleNode angle='45' radius='3'/>", "Float", 3f),
            ("<ApplyRangeModifier entry='6'/>", "Float", 10f),
            ("<IsDeadNode/>", "Bool", false),
            ("<IsInsideBuildingNode/>", "Bool", true),
            ("<AttributeNode key='Claws'/>", "Float", 4f),
            ("<AttributeNode key='Wings'/>", "Float", 0f),
            ("<InputMagnitudeNode/>", "Float", 0.5f),
        ];
        // Each case gets a name from its index, put before the first space or slash:
        // "<IsDeadNode/>" at index 23 becomes "<IsDeadNode name='v23'/>".
        var data = string.Concat(cases.Select(static (item, i) => item.Value.Insert(item.Value.IndexOfAny([' ', '/']), $" name='v{i}'")));
        // Every case gets a writing node of its type, with its index as the key. Shorts go through
        // the integer writer and therefore read the cast node i instead of v.
        var flow = string.Concat(cases.Select(static (item, i) => item.Type == "Short"
            ? $"<WritePersistentDataIntNode name='w{i}' key='{i}' value='#i{i}'/>"
            : $"<WritePersistentData{item.Type}Node name='w{i}' key='{i}' value='#v{i}'/>"));
        // Casting back to int keeps the wrapped value: 40000 as a short is 40000 - 65536 = -25536.
        // The 2000 seconds arrive at the same number, being 40000 ticks at 20 a second.
        var shorts = string.Concat(cases.Select(static (item, i) => item.Type == "Short" ? $"<CastShortToIntNode name='i{i}' value='#v{i}'/>" : ""));
        // The start attribute lists all writing nodes, "#w0, #w1" and so on, so no case depends on
        // another one having run.
        using var world = new AbilityWorld(
            0, $"<AbilityGraphItem start='{string.Join(", ", cases.Select(static (_, i) => $"#w{i}"))}'><data>{data}{shorts}</data><flow>{flow}</flow></AbilityGraphItem>");
        world.OnServer(() =>
        {
            // The state that some cases read has to be set before the run: the modifier of 4 turns
            // the range 6 into 10, and entering a building makes IsInsideBuildingNode true.
            world.Abilities.InventoryController!.SetRangeWeaponModifier(4);
            world.Abilities.OnEnterBuilding();
            // The input vector (0.3, 0.4) has the length 0.5, which InputMagnitudeNode must
            // return. The attributes hold only Claws, so Wings shows that a missing key gives 0.
            world.Abilities.RunAbility(
                0, new SpecialGameInput(InventorySlotType.Special, world.Match.Server.Tick, 0, new Vector2(0.3f, 0.4f)), null, new Dictionary<string, float> { ["Claws"] = 4 });
        });
        Assert.All(cases.Index(), item =>
        {
            var left = world.Left($"{item.Index}");
            // Floats may differ by 0.02, and everything else must match exactly. A result that was
            // never stored is null and fails on either path, by the cast or by the comparison.
            if (item.Item.Expected is float expected)
                Assert.Equal(expected, (float)left!, 0.02f);
            else
                Assert.Equal(item.Item.Expected, left);
        });
    }

    /// <summary>The third wave of a cone is three times as wide as the first, and begins where the second ended.</summary>
    [Theory]
    [InlineData(0, 2, 2)]
    [InlineData(2, 6, 6)]
    public void Waves_follow_each_other(int wave, float width, float distance)
    {
        // Both expectations follow depth times (wave + 1): 2 × 1 = 2 for wave 0 and 2 × 3 = 6 for
        // wave 2. The direction has a length of 5 that must not enter the distance. The dot
        // products with unit vectors pick one component out of each vector, as only plain numbers
        // are stored.
        using var world = new AbilityWorld(0, $"""
            <AbilityGraphItem start='#keep'>
              <data>
                <GetWaveRectAreaNode name='area' angle='45' depth='2' wave='{wave}'/>
                <GetWaveRectAreaNode name='half' angle='45' depth='2' wave='{wave}' halfExtents='true'/>
                <GetWaveOffsetFromCenterNode name='center' direction='0 0 5' size='#half' wave='{wave}'/>
                <VectorDotNode name='width' a='#area' b='1 0 0'/>
                <VectorDotNode name='distance' a='#center' b='0 0 1'/>
              </data>
              <flow>
                <WritePersistentDataFloatNode name='keep' key='width' value='#width' next='#far'/>
                <WritePersistentDataFloatNode name='far' key='distance' value='#distance'/>
              </flow>
            </AbilityGraphItem>
            """);
        world.Run();
        world.Match.Ticks(1);
        // The tuples are compared exactly, so the values are rounded to three decimals to remove
        // the float error of the angle.
        Assert.Equal((width, distance), (MathF.Round((float)world.Left("width")!, 3), MathF.Round((float)world.Left("distance")!, 3)));
    }
}
