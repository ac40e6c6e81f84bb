namespace Engine.Network;

/// <summary>The quality of a <see cref="SimulatedNetwork"/>: delay, loss and reordering.</summary>
public readonly record struct NetworkConditions
{
    /// <summary>Seconds from one end to the other.</summary>
    public double Delay { get; init; }

    /// <summary>The random deviation from <see cref="Delay"/>, in seconds.</summary>
    public double Jitter { get; init; }

    /// <summary>The share of packets that are lost; reliable ones are sent again and arrive late.</summary>
    public double Loss { get; init; }

    /// <summary>The share of unreliable packets that arrive twice.</summary>
    public double Duplication { get; init; }

    /// <summary>The share of unreliable packets that are delayed so that later ones overtake them.</summary>
    public double Reordering { get; init; }
}
