namespace Game.Platform.Collections;

/// <summary>Two values that belong together; also the base of small configuration records that name their halves.</summary>
public class Pair<T1, T2>
{
    public Pair()
    {
        First = default!;
        Second = default!;
    }

    public Pair(T1 first, T2 second) => (First, Second) = (first, second);

    public T1 First { get; set; }
    public T2 Second { get; set; }
}
