using Game.Account.Friends;
using Protos;

namespace Backend.Tests.Attacks;

/// <summary>Many honest players at once must not be taken for an attack.</summary>
public sealed class CrowdTests : AttackTest
{
    [Fact]
    public async Task A_school_that_begins_at_once_notices_nothing()
    {
        const int Pupils = 100;
        var first = await LogIn(Neighbour);
        var others = await Task.WhenAll(Enumerable.Range(1, Pupils - 1).Select(_ => LogIn(Neighbour)));
        await Task.WhenAll(others.Append(first).Select(static pupil => IPlayerStatuses.Over(pupil).GetPlayersStatus(new GetPlayerStatusArgs())));
        Assert.Empty(Warnings);
    }
}
