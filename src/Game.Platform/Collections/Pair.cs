namespace Game.Platform.Collections;

/// <summary>Two values. Also the base class of small configuration records that name them.</summary>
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
