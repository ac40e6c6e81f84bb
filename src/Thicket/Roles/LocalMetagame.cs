using Backend.Metagame;
using Game.Match.Characters;
using Game.Match.Flow;
using Game.Metagame.Caches;
using Game.Metagame.Connection;

namespace Thicket.Roles;

/// <summary>The metagame of a single machine: guests come and play, nothing is kept.</summary>
internal static class LocalMetagame
{
    public const string GameMode = "solo";

    private static readonly CharacterEnum[] Animals =
    [
        CharacterEnum.Lion, CharacterEnum.Fox, CharacterEnum.Elephant, CharacterEnum.Frog,
        CharacterEnum.Crocodile, CharacterEnum.Penguin, CharacterEnum.Owl, CharacterEnum.Rhino,
    ];

    /// <summary>The cluster as a match server in this program sees it.</summary>
    public static QuenzaClusterServer CreateCluster()
    {
        var keys = Animals.Select(static animal => animal.ToCharacterId()!).ToHashSet();
        var cluster = new QuenzaClusterServer(new BackendBus(new MetagameServer(GameMode, keys)));
        cluster.AddServer("local");
        return cluster;
    }

    /// <summary>Makes the player a guest with the animal of his choice; none when there is no such animal.</summary>
    public static MetagamePlayerCache? CreatePlayer(RoleOptions options)
    {
        if (!Enum.TryParse<CharacterEnum>(options.Animal, ignoreCase: true, out var animal) || !Animals.Contains(animal))
        {
            Console.Error.WriteLine($"There is no animal \"{options.Animal}\". There are: {string.Join(", ", Animals)}.");
            return null;
        }

        var pass = GuestPass.Create(animal.ToCharacterId()!, options.Name);
        return new MetagamePlayerCache(new Player(pass.AccessToken, pass.PlayerId));
    }
}
