using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>What a template wires its buttons to.</summary>
internal sealed partial class SampleScreen : UiBehaviour
{
    public int Bought { get; private set; }

    [Handler] private void Buy(int count) => Bought += count;
}

/// <summary>A widget that knows one of its elements.</summary>
internal sealed partial class SampleBadge : UiBehaviour
{
    [Part] private Text _number = null!;

    public Text Number => _number;
}
