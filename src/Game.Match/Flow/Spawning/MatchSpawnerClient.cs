using System.Numerics;
using Engine.Network;
using Game.Match.Cheats;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Flow;

/// <summary>Makes the objects that the server spawns, and adds the components that only clients need, for looks and sounds.</summary>
/// <remarks>
/// Attributes on the classes say which are <see cref="SpawnedAttribute">spawned</see> and which <see
/// cref="ShowsAttribute{TShown}">show</see> others.
/// </remarks>
public sealed partial class MatchSpawnerClient
{
    [Dependency] private partial NetworkClient NetworkClient { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }
    [Dependency] private partial PlayerBelongings Belongings { get; }

    public MatchSpawnerClient(SceneObjectFactory sceneObjectFactory)
    {
        foreach (var spawned in Classes.With<SpawnedAttribute>())
        {
            var template = sceneObjectFactory.GetTemplateFromBundle(spawned.Template);
            Register(template.Exists() ? template : throw new InvalidOperationException($"{spawned.Class.Name} has no template \"{spawned.Template}\"."));
        }

        foreach (var template in sceneObjectFactory.PlayerControllerTemplates)
            Register(template);
    }

    /// <summary>A remote client makes the object itself. A host uses the server's object and only adds the client's components.</summary>
    private void Register(SceneObject template)
    {
        var id = template.GetComponent<NetworkIdentity>()!.TemplateId;
        var shows = FindShows(template);
        var fadingSeconds = shows.Select(static show => show.FadingSeconds).DefaultIfEmpty().Max();
        ServerSpawnController.AddObjectSetup(id, Setup, Remove);
        NetworkClient.RegisterSpawnHandler(id, Create, Remove);

        SceneObject Create(Vector3 position)
        {
            var made = template.Instantiate(position, Quaternion.Identity);
            Setup(made);
            return made;
        }

        void Setup(SceneObject made)
        {
            foreach (var show in shows)
                made.AddComponent(show.Create());

            var player = made.GetComponent<PlayerController>();
            if (player.Exists() || made.GetComponent<PlayerSpectatorController>().Exists())
                DebugInputController.Allow(made);

            if (!player.Exists())
                return;

            MainPlayer.SetupSpawnedPlayer(made);
            player.AddStartHandler(_ => Belongings.Give(player));
        }

        void Remove(SceneObject leaving)
        {
            if (!leaving.Exists())
                return;

            if (leaving.GetComponent<PlayerController>().Exists())
                MainPlayer.SetupUnspawnedPlayer(leaving);

            if (fadingSeconds <= 0)
            {
                RemoveNow(leaving);
                return;
            }

            var fading = leaving.AddComponent<SelfDestroyAfterDelayController>();
            (fading.Delay, fading.Leave) = (fadingSeconds, RemoveNow);
        }
    }

    /// <summary>The components that show an object. Some show other components of this list, and come after them.</summary>
    private static List<ShowsAttribute> FindShows(SceneObject template)
    {
        var found = new List<ShowsAttribute>();
        var others = Classes.With<ShowsAttribute>().ToList();
        var shown = template.Components.SelectMany(static component => TypesOf(component.GetType())).ToHashSet();
        while (others.Find(show => shown.Contains(show.Shown)) is { } next)
        {
            found.Add(next);
            others.Remove(next);
            shown.UnionWith(TypesOf(next.Class));
        }

        return found;
    }

    /// <summary>All types by which a component can be found.</summary>
    private static IEnumerable<Type> TypesOf(Type type)
    {
        for (var level = type; level != null; level = level.BaseType)
            yield return level;

        foreach (var way in type.GetInterfaces())
            yield return way;
    }

    /// <summary>Returns an object's renderers to their pools before the object is destroyed.</summary>
    private static void RemoveNow(SceneObject leaving)
    {
        foreach (var controller in leaving.GetComponents<IBaseRendererController>())
            controller.DestroyRenderer();

        leaving.Destroy();
    }
}
