using System.Numerics;
using Game.Account.Connection;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Tests.Flow;

/// <summary>A player's client, which loads the arena that the server names, and joins the match.</summary>
internal sealed class Visitor(MatchSide side, MatchFactory matches, GameNetworkClient client, HolderCollection holders) : IGameNetworkClientObserver
{
    public MatchSide Side { get; } = side;

    public GameNetworkClient Client { get; } = client;

    /// <summary>The character that this client plays.</summary>
    public PlayerController? Own => holders.MainPlayerHolder.Behaviour;

    /// <summary>The character's inventory, as screens read it.</summary>
    public GameInventoryHolder Inventory => holders.MainPlayerHolder.InventoryHolder;

    /// <summary>The positions of the players that this client shows, by their names.</summary>
    public Dictionary<string, Vector3> Seen =>
        holders.MainPlayerHolder.SpawnedPlayers.Where(static player => player.GetComponent<PlayerController>() is { IsBot: false }).ToDictionary(
            static player => player.GetComponent<PlayerController>()!.Profile!.Name!, static player => player.Transform.Position);

    /// <summary>Whether the client reports the loaded arena only with <see cref="FinishLoading"/>.</summary>
    public bool LoadsSlowly { get; set; }

    public void FinishLoading() => Side.Run(Client.SendSceneLoaded);

    public void Connect() =>
        Side.Run(() =>
        {
            Client.Connect();
            Client.AddObserver(this);
        });

    /// <summary>Leaves the match, and unloads the arena.</summary>
    public void Leave() =>
        Side.Run(() =>
        {
            Client.Stop();
            matches.UnloadMatch(GameCore.Instance!.CurrentRuleset.ArenaSceneName);
        });

    /// <summary>Hosts and plays another match.</summary>
    public Task Host(string gameMode) =>
        Side.Run(() => matches.CreateLocalMatch(new GameNetworkServer(new ScriptedCluster(), new QuenzaRoomRemote()), new GameNetworkClientLocal(new PlayerCredentials("ann", "ann")), gameMode));

    public void Run(float x, float y) => Do(input => input.MoveInput(new Vector2(x, y)));

    /// <summary>Acts as the player's controls do.</summary>
    public void Do(Action<GameInputHolder> action) => Side.Run(() => action(holders.MainPlayerHolder.InputHolder));

    public void OnSceneChanged(string sceneName) => Enter(sceneName).Forget();

    private async Task Enter(string sceneName)
    {
        await matches.LoadClientScene(sceneName, holders);
        if (!LoadsSlowly)
            Client.SendSceneLoaded();
    }
}
