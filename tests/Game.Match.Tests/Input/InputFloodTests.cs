/*
 * Floods a server with inputs from one client and watches the answers, the connection and the
 * shots that get through. Send packs many heal inputs, and at most one shot behind them, into a
 * single message. The constructor routes such messages to GameInputController and counts the slot
 * errors that come back to the client in _answers. Each test case has its own world, so counts and
 * allowances start afresh.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Inventory;

namespace Game.Match.Tests.Input;

/// <summary>Tests what a client can do to the server and to other players by sending many messages.</summary>
public sealed class InputFloodTests : IDisposable
{
    private readonly FighterWorld _world = new();
    private int _answers;

    public InputFloodTests()
    {
        _world.Match.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        Client.Run(() => _world.Own.GetComponent<GameInputController>()!.OnSlotError += (_, _) => _answers++);
        _world.Match.Ticks(10);
    }

    private MatchSide Client => _world.Match.Clients[0];

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Refusals_are_answered_once_a_slot_and_tick()
    {
        Send(inputs: 160);
        _world.Match.Ticks(3);
        // The 160 inputs name two slots in turn, all with the same tick, so two answers remain.
        Assert.Equal(2, _answers);
        Assert.True(Client.NetworkClient.IsConnected);
    }

    [Fact]
    public void Whoever_fills_messages_with_inputs_is_sent_away()
    {
        _world.Match.ExpectsErrors = true;
        // Each round sends 20 messages of 160 inputs, 3200 in one tick. The loop stops once the
        // client is cut off, since it has nothing left to send through.
        for (var tick = 0; tick < 20 && Client.NetworkClient.IsConnected; tick++)
        {
            for (var message = 0; message < 20; message++)
                Send(inputs: 160);

            _world.Match.Ticks(1);
        }

        Assert.False(Client.NetworkClient.IsConnected);
        Assert.InRange(_answers, 1, 10);
    }

    [Theory]
    [InlineData(150, 1)]
    [InlineData(250, 0)]
    public void What_piled_up_for_a_second_without_a_connection_counts_and_more_does_not(int inputs, int shots)
    {
        _world.Match.Register("TimeBombInflictDamageController");
        _world.Add("Bomb", SkillRarity.Common);
        _world.Match.Ticks(10);
        // The shot comes last, so it is heard only if the allowance also covers the heal inputs
        // before it: the 151st input still counts, the 251st does not.
        Send(inputs, last: new ShootGameInput(InventorySlotType.SecondWeapon, Client.Tick, 0, Vector2.UnitX));
        _world.Match.Ticks(10);
        Assert.Equal(shots, _world.OnServer(static fighter => fighter.GetComponent<Witness>()!.Heard.Count(static heard => heard == "shoots Bomb")));
    }

    private void Send(int inputs, ShootGameInput? last = null) => Client.Run(() =>
    {
        var message = new NetworkWriter();
        for (var i = 0; i < inputs; i++)
            new HealGameInput(i % 2 == 0 ? InventorySlotType.FirstMedKit : InventorySlotType.SecondMedKit, Client.Tick).Serialize(message);

        last?.Serialize(message);
        Client.NetworkClient.Send(new GameInputsMsg(message.WrittenSegment));
    });
}
