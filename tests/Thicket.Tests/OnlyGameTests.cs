/*
 * Tests that OnlyGame lets one instance per folder play. The test's own thread holds the first
 * instance, and OtherProgram runs a second one on another thread. The callback given to Enter
 * counts or signals its calls, which shows how often the waiting instance has looked.
 */
using Thicket.Play;

namespace Thicket.Tests;

public sealed class OnlyGameTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("only").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void Of_two_starts_at_the_same_moment_one_plays()
    {
        using var first = new OnlyGame(_folder);
        Assert.True(first.Enter(static () => false));

        // The first instance answers only after its window has opened.
        var looks = 0;
        // The callback answers false twice and true on the third look, so the second instance has
        // to keep asking before it gives up.
        Assert.False(new OtherProgram(_folder, () => ++looks == 3).Plays);
    }

    [Fact]
    public void Who_starts_it_again_while_it_ends_plays_as_soon_as_it_has()
    {
        // There is no using here, because the test disposes this instance halfway to let the
        // second one in.
        var first = new OnlyGame(_folder);
        Assert.True(first.Enter(static () => false));
        using var hasLooked = new SemaphoreSlim(0);
        var second = new OtherProgram(_folder, () =>
        {
            hasLooked.Release();
            return false;
        });
        // Two signals are needed: the second look proves that the instance went on waiting after
        // the first answer of false.
        for (var i = 0; i < 2; i++)
            hasLooked.Wait(TestContext.Current.CancellationToken);

        Assert.True(second.IsWaiting);
        first.Dispose();
        Assert.True(second.Plays);
    }

    [Fact]
    public void Who_can_store_nothing_plays_all_the_same()
    {
        // A file stands where the folder should be, so nothing can be created beneath it.
        var noFolder = Path.Combine(_folder, "file");
        File.WriteAllText(noFolder, "");
        using var first = new OnlyGame(noFolder);
        Assert.True(first.Enter(static () => false));
        var looks = 0;
        // The callback would say true on the second look and make Enter return false, so a true
        // result means that the instance did not wait for that.
        Assert.True(new OtherProgram(noFolder, () => ++looks == 2).Plays);
    }

    /// <summary>Another instance of the game. A thread is enough, since a thread can hold the lock as a process does.</summary>
    private sealed class OtherProgram
    {
        private readonly Thread _thread;
        /// <summary>
        /// Written by the thread and read only after Join, so it needs no lock.
        /// </summary>
        private bool _plays;

        public OtherProgram(string folder, Func<bool> isTakenOver)
        {
            _thread = new Thread(() =>
            {
                // Disposed as soon as Enter has answered, so this instance gives up its place when
                // the thread ends.
                using var game = new OnlyGame(folder);
                _plays = game.Enter(isTakenOver);
            });
            _thread.Start();
        }

        public bool IsWaiting => _thread.IsAlive;

        /// <summary>Whether this instance runs the game. Waits until that is decided.</summary>
        public bool Plays
        {
            get
            {
                _thread.Join();
                return _plays;
            }
        }
    }
}
