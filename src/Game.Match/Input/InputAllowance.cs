using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>On the server, a rate limit for a client's inputs, and for the answers to refused ones.</summary>
[Reusable]
internal sealed partial class InputAllowance
{
    private const int InputsPerTick = 10;

    /// <summary>The largest burst of inputs. After a second without a connection, a client sends all inputs of that time at once.</summary>
    private const int MostInputs = 200;

    private readonly int[] _refusedAt = new int[(int)InventorySlotType.TriggeredAbility + 1];
    private readonly int[] _returnedAt = new int[(int)InventorySlotType.TriggeredAbility + 1];
    private int _inputsLeft = MostInputs;
    private int _countedAt;

    /// <summary>Counts an input other than a step; false when the limit is exceeded.</summary>
    public bool Take(int tick)
    {
        _inputsLeft = Math.Min(MostInputs, _inputsLeft + (tick - _countedAt) * InputsPerTick);
        _countedAt = tick;
        return _inputsLeft > 0 && _inputsLeft-- > 0;
    }

    /// <summary>
    /// Whether to answer a refused input. Clients only show errors of slots, and one in each tick is enough. A refused use is answered
    /// even after the aim that came with it, because the client has to get the use back.
    /// </summary>
    public bool Answers(InventorySlotType slot, bool returnsUse, int tick)
    {
        var answeredAt = returnsUse ? _returnedAt : _refusedAt;
        if (slot == InventorySlotType.None || answeredAt[(int)slot] == tick)
            return false;

        answeredAt[(int)slot] = tick;
        return true;
    }
}
