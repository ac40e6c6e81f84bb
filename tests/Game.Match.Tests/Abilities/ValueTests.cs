using Game.Match.Skills;

namespace Game.Match.Tests.Abilities;

public sealed class ValueTests
{
    /// <summary>A value of another type counts as none, a parameter takes no writes, a reference follows its node.</summary>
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
        data.Set(40, NetworkDataType.Damage);
        world.Run(data: data);
        world.Match.Ticks(1);
        Assert.Equal(value, world.Left("read"));
    }

    /// <summary>Each run starts from the graph as it was written.</summary>
    [Fact]
    public void Runs_of_a_graph_share_nothing_but_what_they_leave()
    {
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
        world.Run();
        Assert.Equal(0, world.Left("before"));
        world.TicksUntil("after");
        Assert.Equal(5, world.Left("after"));
    }

    [Fact]
    public void Truths_that_runs_leave_reach_the_other_players()
    {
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
        Assert.True(world.Own.TryGetPersistentData(0, "charged", out var charged));
        Assert.Equal((true, true), (charged, world.Left("charged")));
        Assert.Empty(world.Match.Errors);
    }
}
