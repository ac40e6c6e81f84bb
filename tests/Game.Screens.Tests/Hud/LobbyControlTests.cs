/*
 * Checks that keys pressed in the lobby do nothing in the arena, and that a held one works once
 * the match runs. The keys are set on ann's side, whereas walking and the special are read from
 * her object on the server, where a key that slipped through would show.
 */
using Engine.Input;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Tests.Flow;
using Game.Platform.Objects;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

public sealed class LobbyControlTests
{
    /// <summary>The map covers the animal, which already stands in the arena.</summary>
    [Fact]
    public void Who_plays_with_keys_in_the_lobby_neither_walks_off_nor_spends_the_special_nor_calls_the_team()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        using var match = OpenMatch.Dedicated(lobbySeconds: 6, gameMode: "trio");
        var ann = match.Join("ann");
        ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate());
        match.Wait(0.5);
        var own = match.ServerSide.Run(() => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!);

        // The 0.5 seconds above and five calls of 0.3 make 2 seconds, well within the lobby of 6.
        // D is not let go, since the second half needs it held.
        Hold(Key.Space, isDown: true);
        Hold(Key.Space, isDown: false);
        Hold(Key.V, isDown: true);
        Hold(Key.V, isDown: false);
        Hold(Key.D, isDown: true);
        Assert.Equal((MatchState.Lobby, false, true), (match.Referee.State, IsWalking(), IsReady()));
        Assert.Empty(ann.Side.Run(static () => SceneObjectContainer.GetSceneObjectsWithTag("TeamNotification").ToArray()));

        // A key that is still held counts as soon as the match begins.
        match.WaitForStart();
        match.Wait(1);
        Assert.True(IsWalking() && IsReady());

        bool IsWalking() => own.GetComponent<MovementController>()!.IsMoving;

        bool IsReady() => match.ServerSide.Run(() => own.GetComponent<GameInventoryController>()!.CanUseSkill(InventorySlotType.Special));

        void Hold(Key key, bool isDown)
        {
            // The key is set in the input of ann's side, and the wait gives the server time to act
            // on it.
            ann.Side.Run(() => Runtime.Current.Get<InputState>().SetKey(key, isDown));
            match.Wait(0.3);
        }
    }
}
