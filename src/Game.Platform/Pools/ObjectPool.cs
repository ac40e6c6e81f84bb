namespace Game.Platform.Pools;

/// <summary>Pools plain objects, which a callback creates.</summary>
public class ObjectPool<T>(Func<T> allocator) : AbstractPool<T> where T : class
{
    public override void Allocate(int count)
    {
        for (; count > 0; count--)
            Add(allocator());
    }
}
