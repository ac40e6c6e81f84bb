using Engine.Ui;
using Game.Metagame.PiggyBank;

namespace Game.Screens.PiggyBank;

/// <summary>How full a piggy bank is.</summary>
public enum PiggyBankState
{
    /// <summary>Too little is in the bank to open it.</summary>
    BelowHalf,

    HalfFull,
    Full,
}

/// <summary>The colours of the panels around a piggy bank.</summary>
public sealed partial class PiggyBankColors
{
    [Field] public PanelLook? Ribbon { get; set; }
    [Field] public PanelLook? Frame { get; set; }
    [Field] public PanelLook? Card { get; set; }
    [Field] public PanelLook? Bar { get; set; }
}

/// <summary>The colours for each state of a piggy bank.</summary>
public sealed partial class PiggyBankTint : DataAsset
{
    [Field] private Dictionary<PiggyBankState, PiggyBankColors> _states = [];

    public PiggyBankColors this[PiggyBankState state] => _states[state];

    public static PiggyBankState GetState(MetagamePiggyBankCache bank) => bank.IsFull ? PiggyBankState.Full : bank.CanBeOpened ? PiggyBankState.HalfFull : PiggyBankState.BelowHalf;
}
