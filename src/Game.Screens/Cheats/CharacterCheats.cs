/*
 * Carries out a tester's wish to play another animal. The constructor prepares the choices and
 * then listens to the console until Dispose. SwitchToCharacter changes the animal in the running
 * match first, then unlocks it on the account if necessary and selects it there, so the match does
 * not wait for the server.
 */
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Match.Animals;
using Game.Match.Cheats;
using Game.Match.Players;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Metagame.Tutorials;
using Game.Platform.Cheats;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Cheats;

/// <summary>Lets testers play any animal at once, in the menus and in a running match.</summary>
internal sealed partial class CharacterCheats : IDisposable
{
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial DebugMenuOptionsQA_SwitchCharacter Wish { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagamePlayerClient Client { get; }
    [Dependency] private partial ICharacters Characters { get; }
    [Dependency] private partial InFlight Requests { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial Player Credentials { get; }

    private readonly IDisposable _answers;

    public CharacterCheats()
    {
        Wish.Initialize(Caches.ItemCache.EnabledKeys);
        _answers = Console.Listen(this);
    }

    public void Dispose() => _answers.Dispose();

    [Answers]
    private async Task SwitchToCharacter()
    {
        // Random stops everything, whereas None below still reaches the match and only skips the
        // account.
        if (Wish.TargetCharacter == CharacterEnum.Random)
            return;

        // Stands before the first await and outside the try, so a failed account request does not
        // undo or prevent the change in the match.
        ChangeInMatch();
        if (Wish.TargetCharacter == CharacterEnum.None || Wish.TargetCharacter.ToCharacterId() is not { } charId)
            return;

        try
        {
            // The unlock is awaited before the selection. If it fails, the exception skips the
            // selection, too.
            if (!CharacterRules.Has(Caches.Account, charId))
                await Unlock(charId);

            await Client.ChangePlayerChar(charId);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Error($"Failed to Change Metagame Character: {failure.Message}");
        }
    }

    /// <summary>Unlocks an animal without treats. Servers that allow cheats do not require them.</summary>
    private Task Unlock(string charId) => Requests.Once(new Unlocking(charId), async () =>
    {
        // Read before the request, because the cached account may change while the server answers.
        var hasTreats = CharacterRules.CanUnlock(Caches.Account, charId);
        await Characters.UnlockCharacter(new DefaultArgs { Parameter = charId });
        // The cache is updated only after the server has accepted, since a failed request throws
        // before this line. Unlock applies where the rules allowed it, Grant where they did not.
        if (hasTreats)
            CharacterRules.Unlock(Caches.Account, charId);
        else
            CharacterRules.Grant(Caches.Account, charId);
    });

    /// <summary>Respawns the player at the same place as the other animal.</summary>
    private void ChangeInMatch()
    {
        // After the own death, this is the player that is being watched.
        var player = MainPlayer?.Behaviour;
        if (!player.Exists() || !player.IsLocalPlayer)
            return;

        string[] items = [.. Wish.ItemsSelected.Where(static key => key.Length > 0)];
        // Keeps the level at 1 or more, even if the configuration says 0.
        var level = Math.Max(1, Caches.Account.Config.ItemConfig.MaxLevel);
        // Sends one level for each item, in the same order: two items at a maximum of 8 give [8,
        // 8].
        player.CmdChangePlayerCharacter(Wish.TargetCharacter, items, [.. items.Select(_ => level)]);
    }

    /// <summary>
    /// Records compare by value, so two requests for the same animal have equal keys, and those for
    /// different animals do not.
    /// </summary>
    private sealed record Unlocking(string CharId);
}
