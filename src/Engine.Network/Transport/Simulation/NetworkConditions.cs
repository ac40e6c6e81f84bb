namespace Engine.Network;

/// <summary>How badly a <see cref="SimulatedNetwork"/> treats what crosses it.</summary>
public readonly record struct NetworkConditions
{
    /// <summary>Seconds from one end to the other.</summary>
    public double Delay { get; init; }

    /// <summary>Seconds by which a packet may come earlier or later than <see cref="Delay"/> says.</summary>
    public double Jitter { get; init; }

    /// <summary>The share of packets that never arrive; reliable ones are sent again and come late.</summary>
    public double Loss { get; init; }

    /// <summary>The share of unreliable packets that arrive twice.</summary>
    public double Duplication { get; init; }

    /// <summary>The share of unreliable packets that are held back so that later ones overtake them.</summary>
    public double Reordering { get; init; }
}
