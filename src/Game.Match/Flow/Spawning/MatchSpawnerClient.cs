using System.Numerics;
using Engine.Network;
using Game.Match.Cheats;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Flow;

/// <summary>Makes what the server spawns and gives it what only players see and hear.</summary>
/// <remarks>Classes say themselves that they are <see cref="SpawnedAttribute">spawned</see> and what they <see cref="ShowsAttribute{TShown}">show</see>.</remarks>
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

    /// <summary>A remote client makes the object itself; a host shares the server's and only gets the rest.</summary>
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
            player.AddStartHandler(_ =>
            {
                Belongings.Give(player);
                player.RaisePlayerSetupReady();
            });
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

    /// <summary>Some show what others of them do, and come after those.</summary>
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

    /// <summary>All that a component can be asked for as.</summary>
    private static IEnumerable<Type> TypesOf(Type type)
    {
        for (var level = type; level != null; level = level.BaseType)
            yield return level;

        foreach (var way in type.GetInterfaces())
            yield return way;
    }

    /// <summary>Gives back what was drawn for an object before that goes.</summary>
    private static void RemoveNow(SceneObject leaving)
    {
        foreach (var controller in leaving.GetComponents<IBaseRendererController>())
            controller.DestroyRenderer();

        leaving.Destroy();
    }
}
