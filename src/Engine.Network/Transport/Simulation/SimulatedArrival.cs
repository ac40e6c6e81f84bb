namespace Engine.Network;

/// <summary>When a packet arrives; of two at the same moment the one sent first.</summary>
internal readonly record struct SimulatedArrival(double Time, long Number) : IComparable<SimulatedArrival>
{
    public int CompareTo(SimulatedArrival other) =>
        Time < other.Time ? -1 : Time > other.Time ? 1 : Number.CompareTo(other.Number);
}
