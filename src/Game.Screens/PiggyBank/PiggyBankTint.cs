using Engine.Ui;
using Game.Metagame.PiggyBank;

namespace Game.Screens.PiggyBank;

/// <summary>How far a piggy bank is.</summary>
public enum PiggyBankState
{
    /// <summary>There is too little in it to open it.</summary>
    BelowHalf,

    HalfFull,
    Full,
}

/// <summary>The colours around a piggy bank.</summary>
public sealed partial class PiggyBankColors
{
    [Field] public PanelLook? Ribbon { get; set; }
    [Field] public PanelLook? Frame { get; set; }
    [Field] public PanelLook? Card { get; set; }
    [Field] public PanelLook? Bar { get; set; }
}

/// <summary>Colours everything around a piggy bank by how far that is.</summary>
public sealed partial class PiggyBankTint : DataAsset
{
    [Field] private Dictionary<PiggyBankState, PiggyBankColors> _states = [];

    public PiggyBankColors this[PiggyBankState state] => _states[state];

    public static PiggyBankState GetState(MetagamePiggyBankCache bank) => bank.IsFull ? PiggyBankState.Full : bank.CanBeOpened ? PiggyBankState.HalfFull : PiggyBankState.BelowHalf;
}
