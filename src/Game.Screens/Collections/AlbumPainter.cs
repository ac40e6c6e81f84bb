using Engine.Rendering;
using Engine.Ui;
using Game.Metagame.Collections;

namespace Game.Screens.Collections;

/// <summary>
/// Renders the pictures of an album over several frames, so that opening a page does not delay a frame. They are cached while the album is in use.
/// </summary>
internal sealed class AlbumPainter
{
    /// <summary>The number of pictures that are prepared on other threads ahead of their turn.</summary>
    private const int PicturesAhead = 8;

    /// <summary>The number of frames after which a picture is rendered even if its preparation has not finished.</summary>
    private const int MaxFramesToWait = 20;

    private readonly Dictionary<object, (Sprite? Picture, Texture? Texture)> _ready = [];
    private readonly List<object> _waiting = [];
    private readonly Dictionary<object, long> _begun = [];
    private readonly Changes _changes = new();
    private int _viewers;
    private bool _isPainting;

    /// <summary>A background, as soon as it is rendered. Bindings that read it are updated then.</summary>
    public Sprite? Show(Sprite? land) => land.Exists() ? Find(land) : null;

    /// <inheritdoc cref="Show(Sprite?)"/>
    public Sprite? Show(CollectionFigure? figure) => figure == null ? null : Find(figure);

    /// <summary>Renders the pictures of a set in advance.</summary>
    public void Prepare(AlbumSet set)
    {
        var picture = set.Picture;
        if (!picture.Exists())
            return;

        Want(picture.Land);
        Want(picture.Front);
        foreach (var card in set.Cards.Where(static card => card.IsStuck))
            Want(card.Painted);
    }

    /// <summary>Keeps the cache until the result is disposed of. It is cleared when its last user is gone.</summary>
    public IDisposable Keep() => new Viewer(this);

    private Sprite? Find(object picture)
    {
        _changes.Read();
        if (_ready.TryGetValue(picture, out var known))
            return known.Picture;

        // A visible picture is rendered before those that were requested in advance.
        _waiting.Remove(picture);
        _waiting.Insert(0, picture);
        Begin();
        return null;
    }

    private void Want(object? picture)
    {
        if (picture == null || _ready.ContainsKey(picture) || _waiting.Contains(picture))
            return;

        _waiting.Add(picture);
        Begin();
    }

    private void Begin()
    {
        if (!_isPainting)
            Paint().Forget();
    }

    private void LetGo()
    {
        _waiting.Clear();
        _begun.Clear();
        _ready.Clear();
    }

    private bool IsPrepared(object picture)
    {
        var frame = Runtime.Current.Time.FrameCount;
        var isNew = _begun.TryAdd(picture, frame);

        // The thread pool may be busy with other work, so the wait is limited.
        if (picture is Sprite land)
            return land.Prepare().IsCompleted || frame > _begun[picture] + MaxFramesToWait;

        // The mesh does not report its completion. One frame is mostly enough.
        if (isNew && ((CollectionFigure)picture).Model is var model && model.Exists())
            model.Prepare();

        return !isNew;
    }

    private async Task Paint()
    {
        _isPainting = true;
        try
        {
            while (true)
            {
                await GameTask.NextFrame();
                if (_waiting.Count == 0)
                    return;

                // Pictures that are still being prepared let others pass.
                object[] prepared = [.. _waiting.Take(PicturesAhead).Where(IsPrepared)];
                if (prepared is not [var wanted, ..])
                    continue;

                _waiting.Remove(wanted);
                _begun.Remove(wanted);
                var picture = wanted is CollectionFigure figure ? figure.Picture : (Sprite)wanted;
                _ready[wanted] = (picture, picture.Exists() ? picture.Texture : null);
                _changes.Raise();
            }
        }
        finally
        {
            _isPainting = false;
        }
    }

    private sealed class Viewer : IDisposable
    {
        private AlbumPainter? _painter;

        public Viewer(AlbumPainter painter)
        {
            _painter = painter;
            painter._viewers++;
        }

        public void Dispose()
        {
            if (_painter is { } painter && --painter._viewers == 0)
                painter.LetGo();

            _painter = null;
        }
    }
}
