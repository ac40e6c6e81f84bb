/*
 * Turns the dependencies declared on FixedUpdateLoop into bucket numbers, which GameLoop uses to
 * pick an observer's list. A class without dependencies gets 0, another one more than its highest
 * dependency.
 */
using System.Reflection;

namespace Game.Match.Simulation;

/// <summary>Sorts classes into buckets that run one after another, by their declared dependencies.</summary>
internal sealed class ExecutionOrder
{
    private readonly Dictionary<Type, int> _buckets = new(100);

    public int BucketOf(Type type)
    {
        if (_buckets.TryGetValue(type, out var bucket))
            return bucket;

        // The failed lookup has left bucket at 0, so dependencies in buckets 0 and 2 give 3.
        foreach (var dependency in DeclarationOf(type)?.Dependencies ?? [])
            bucket = Math.Max(bucket, 1 + BucketOf(dependency));

        _buckets.Add(type, bucket);
        return bucket;
    }

    private static ExecutionDependencyAttribute? DeclarationOf(Type type) =>
        typeof(IGameFixedUpdateObserver).IsAssignableFrom(type)
            ? type.GetInterfaceMap(typeof(IGameFixedUpdateObserver)).TargetMethods[0].GetCustomAttribute<ExecutionDependencyAttribute>(inherit: true)
            : null;
}
