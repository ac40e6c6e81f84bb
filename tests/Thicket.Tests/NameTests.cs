/*
 * Guards names and numbers that must be unique across all the game's assemblies together. Both
 * tests work on the same list of assemblies, loaded from the output folder.
 */
using System.Reflection;
using Engine.Network;

namespace Thicket.Tests;

/// <remarks>The compiler checks for equal names within one assembly only.</remarks>
public class NameTests
{
    /// <summary>
    /// Loading by file name also brings in assemblies that no code has touched yet. "Thicket" must
    /// match exactly, which keeps Thicket.Tests out.
    /// </summary>
    private static readonly Assembly[] Assemblies =
    [
        .. Directory.GetFiles(AppContext.BaseDirectory, "*.dll")
            .Select(static file => Path.GetFileNameWithoutExtension(file))
            .Where(static name => name.StartsWith("Engine", StringComparison.Ordinal) || name.StartsWith("Game", StringComparison.Ordinal) || name == "Thicket")
            .Select(Assembly.Load),
    ];

    [Fact]
    public void All_assemblies_together_give_every_type_on_the_wire_a_number_of_its_own()
    {
        var types = Assemblies
            .SelectMany(static assembly => assembly.GetTypes())
            .Where(static type => !type.IsInterface && (type.IsSubclassOf(typeof(NetworkBehaviour)) || IsRecord(type)))
            .ToArray();

        // Without this lower bound, a filter that finds nothing would pass the next check with 0
        // equal to 0.
        Assert.True(types.Length > 100);
        Assert.Equal(types.Length, types.Select(StableHash.Of).Distinct().Count());
    }

    [Fact]
    public void All_assemblies_together_give_every_listed_class_a_key_of_its_own()
    {
        // Every assembly is included before the lookup, so that clashes between two of them can
        // show. The test has no assertion and fails by an exception.
        foreach (var assembly in Assemblies)
            ContentTypes.Include(assembly);

        Classes.With<ClassAttribute>();
    }

    private static bool IsRecord(Type type) =>
        type.GetInterfaces().Any(static candidate => candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(IWireRecord<>));
}
