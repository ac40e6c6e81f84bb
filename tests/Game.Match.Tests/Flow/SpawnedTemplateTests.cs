/*
 * Checks the templates in the assets against those that clients can create, in both directions.
 */
using Engine.Network;
using Game.Match.Configuration;
using Game.Match.Pools;
using Game.Match.Simulation;

namespace Game.Match.Tests.Flow;

public class SpawnedTemplateTests : RuntimeTest
{
    /// <summary>Base templates, from which others are derived.</summary>
    private static readonly string[] NeverSpawned = ["Character", "Fighter", "GuardController"];

    /// <summary>A client cannot show a spawned object whose template it does not know.</summary>
    [Fact]
    public void Clients_know_every_template_that_is_networked()
    {
        ContentTypes.Include(typeof(GameCore).Assembly);
        var bundle = new MatchBundle();
        // Clients know a template either through the attribute on its class or as one of the
        // factory's player characters.
        var known = Classes.With<SpawnedAttribute>().Select(static spawned => spawned.Template)
            .Concat(new SceneObjectFactory(bundle, new GameConfig(bundle)).PlayerControllerTemplates.Select(static template => template.Name))
            .ToHashSet();

        var networked = Runtime.Current.Get<AssetDatabase>().Main.AssetNames
            .Where(static name => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(name) is { } template && template.GetComponent<NetworkIdentity>().Exists());
        // Whatever is left has a NetworkIdentity but is known to no client.
        Assert.Empty(networked.Except(known).Except(NeverSpawned));
        // The other direction: each named template exists and carries the class that names it.
        Assert.All(Classes.With<SpawnedAttribute>(), static spawned => Assert.True(Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(spawned.Template)!.GetComponent(spawned.Class).Exists()));
    }
}
