using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>On the server, keeps a client's inputs, and the answers to those that are refused, to what somebody who plays can cause.</summary>
[Reusable]
internal sealed partial class InputAllowance
{
    private const int InputsPerTick = 10;

    /// <summary>What was done during a second without a connection comes at once.</summary>
    private const int MostInputs = 200;

    private readonly int[] _refusedAt = new int[(int)InventorySlotType.TriggeredAbility + 1];
    private int _inputsLeft = MostInputs;
    private int _countedAt;

    /// <summary>Counts an input that is no step; false for one too many.</summary>
    public bool Take(int tick)
    {
        _inputsLeft = Math.Min(MostInputs, _inputsLeft + (tick - _countedAt) * InputsPerTick);
        _countedAt = tick;
        return _inputsLeft > 0 && _inputsLeft-- > 0;
    }

    /// <summary>Whether a refusal is worth an answer: only slots show one, and one in a tick says it all.</summary>
    public bool Answers(InventorySlotType slot, int tick)
    {
        if (slot == InventorySlotType.None || _refusedAt[(int)slot] == tick)
            return false;

        _refusedAt[(int)slot] = tick;
        return true;
    }
}
