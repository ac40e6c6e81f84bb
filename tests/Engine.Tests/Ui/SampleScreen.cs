using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>A screen with a handler for the buttons of its template.</summary>
internal sealed partial class SampleScreen : UiBehaviour
{
    public int Bought { get; private set; }

    [Handler] private void Buy(int count) => Bought += count;
}

/// <summary>A widget that refers to one of its elements.</summary>
internal sealed partial class SampleBadge : UiBehaviour
{
    [Part] private Text _number = null!;

    public Text Number => _number;
}
