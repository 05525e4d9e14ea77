/*
 * Collects the quads of a picture, sorts them into tiles and paints the tiles whose content has
 * changed. The order is Begin, then Add as often as needed, then Finish. Add links a quad into the
 * list of each tile it may touch and stirs its digest into the tile's Content. Finish compares
 * Content with Painted, shares the differing tiles between pool threads and its own, and returns
 * once they are done. While tiles are painted the lists are only read, and a tile belongs to one
 * thread, so no lock is needed.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;

namespace Orvane.Engine;

/// <summary>
/// A picture in memory. It is painted in tiles, by all processors at once, and only where the quads differ from those before:
/// on a quiet screen that is next to nothing.
/// </summary>
internal sealed unsafe class Sheet : IThreadPoolWorkItem
{
    private const int TileWidth = 128;
    private const int TileHeight = 64;
    private const int None = -1;
    private const int MostHelpers = 7;

    // Tiles with more on them are painted without a look at what is hidden.
    private const int MostLayers = 96;

    private readonly uint[] pixels;
    private readonly Tile[] tiles;
    private readonly int columns;
    private readonly uint ground;
    private readonly int helpers = Math.Min(MostHelpers, Environment.ProcessorCount - 1);
    /// <summary>
    /// This list, clips, covers and fadings run side by side: one index means the same quad in all
    /// four.
    /// </summary>
    private readonly QuadList quads = new();
    private readonly List<SDL_Rect> clips = [];
    private readonly List<bool> covers = [];

    /// <summary>For each quad those with which it fades, counted from 1; 0 for most.</summary>
    private readonly List<int> fadings = [];

    /// <summary>
    /// The opacity of fading n stands at n - 1.
    /// </summary>
    private readonly List<float> opacities = [];
    /// <summary>
    /// Links are indices into this array, as it is replaced when it grows.
    /// </summary>
    private Entry[] entries = new Entry[1024];
    private int entryCount;
    /// <summary>
    /// Tiles not yet handed out. Threads count it down below zero when nothing is left, and Finish
    /// sets it anew.
    /// </summary>
    private int waiting;
    private int painted;

    private struct Tile
    {
        public int First;
        public int Last;
        /// <summary>
        /// Content is the digest of what the tile should show, Painted that of what its pixels
        /// show.
        /// </summary>
        public ulong Content;
        public ulong Painted;
    }

    /// <summary>A quad in a tile, and the one that lies on it.</summary>
    private struct Entry
    {
        public int Quad;
        public int Next;
    }

    /// <param name="isClear">Nothing lies under the quads; else black.</param>
    public Sheet(int width, int height, bool isClear)
    {
        Width = width;
        Height = height;
        ground = isClear ? 0 : 0xFF000000;
        // Pinned, so that the address given out by Pixels stays the same. The memory is not
        // cleared, but Content begins at 1 and Painted at 0, so even an empty tile is painted the
        // first time.
        pixels = GC.AllocateUninitializedArray<uint>(width * height, pinned: true);
        // Rounds up: a width of 1000 gives 8 columns, the last of them 104 wide.
        columns = (width + TileWidth - 1) / TileWidth;
        tiles = new Tile[columns * ((height + TileHeight - 1) / TileHeight)];
    }

    public int Width { get; }

    public int Height { get; }

    public nint Pixels => Marshal.UnsafeAddrOfPinnedArrayElement(pixels, 0);

    /// <summary>The parts that the last painting changed.</summary>
    public List<SDL_Rect> Changes { get; } = [];

    public void Begin()
    {
        quads.Clear();
        clips.Clear();
        covers.Clear();
        fadings.Clear();
        opacities.Clear();
        entryCount = 0;
        // Painted is kept, since Finish compares the new content with it.
        foreach (ref var tile in tiles.AsSpan()) (tile.First, tile.Last, tile.Content) = (None, None, 1);
    }

    /// <summary>The next picture is painted whole.</summary>
    public void Forget()
    {
        foreach (ref var tile in tiles.AsSpan()) tile.Painted = 0;
    }

    /// <summary>Lays quads on those before.</summary>
    public void Add(QuadList list, in CameraView view)
    {
        var (from, end) = (view.From, view.From + view.Count);
        foreach (var fading in list.Fadings)
        {
            // The loop counts on fadings sorted by From. One that begins before the view is passed
            // over, and its quads within the view are laid as solid ones.
            if (fading.From < from) continue;
            if (fading.From >= end) break;

            Add(list, from, fading.From, view.Clip, 0);
            // The opacity goes in first: its place, counted from 1, is the number its quads get,
            // and their digest reads it.
            opacities.Add(fading.Opacity);
            Add(list, fading.From, fading.End, view.Clip, opacities.Count);
            from = fading.End;
        }

        Add(list, from, end, view.Clip, 0);
    }

    private void Add(QuadList list, int from, int end, SDL_Rect clip, int fading)
    {
        for (; from < end; from++) Add(list.Regions[from], list.Vertices.AsSpan(from * 4, 4), clip, fading);
    }

    public void Add(Region region, ReadOnlySpan<Vertex> corners, SDL_Rect clip, int fading = 0)
    {
        var low = Vector2.Min(Vector2.Min(corners[0].Place, corners[1].Place), Vector2.Min(corners[2].Place, corners[3].Place));
        var high = Vector2.Max(Vector2.Max(corners[0].Place, corners[1].Place), Vector2.Max(corners[2].Place, corners[3].Place));
        // The box is rounded generously, so a quad may enter a tile in which it paints nothing,
        // but misses none that it paints in.
        var (left, top) = (Math.Max(Math.Max(clip.x, 0), (int)low.X), Math.Max(Math.Max(clip.y, 0), (int)low.Y));
        var (right, bottom) = (Math.Min(Math.Min(clip.x + clip.w, Width), (int)high.X + 1), Math.Min(Math.Min(clip.y + clip.h, Height), (int)high.Y + 1));
        if (left >= right || top >= bottom) return;

        // The index must be taken before the lists grow. A quad outside its clip has already left
        // by now, so the lists stay in step.
        var quad = quads.Count;
        quads.Add(region, corners[0], corners[1], corners[2], corners[3]);
        clips.Add(clip);
        covers.Add(Shape.MayHide(corners, region));
        fadings.Add(fading);
        var content = Digest(region, corners, clip);
        // Makes a tile repaint when only the opacity has changed.
        if (fading > 0) content ^= BitConverter.SingleToUInt32Bits(opacities[fading - 1]) * 0x9E3779B97F4A7C15;
        var isCover = fading == 0 && region.IsOpaque && IsBox(corners) && corners[0].Color.W >= 1;
        for (var row = top / TileHeight; row <= (bottom - 1) / TileHeight; row++)
        {
            for (var column = left / TileWidth; column <= (right - 1) / TileWidth; column++)
            {
                ref var tile = ref tiles[(row * columns) + column];
                // Nothing under an opaque box that fills the tile can be seen, so the list starts
                // over and changes below no longer cause painting. The old entries stay in the
                // array, unlinked, until Begin.
                if (isCover && Covers(low, high, clip, column, row)) (tile.First, tile.Last, tile.Content) = (None, None, 2);
                Enter(ref tile, quad);
                // Turning and multiplying before the new digest comes in makes the order count:
                // the same two quads the other way round give another number.
                tile.Content = BitOperations.RotateLeft(tile.Content, 5) * 0x9E3779B97F4A7C15 ^ content;
            }
        }
    }

    /// <summary>Paints what has changed.</summary>
    public void Finish()
    {
        Changes.Clear();
        for (var i = 0; i < tiles.Length; i++)
            if (tiles[i].Content != tiles[i].Painted) Changes.Add(Box(i));
        if (Changes.Count == 0) return;

        // This and Changes must be ready before waiting is written: a helper left over from the
        // last picture can start as soon as waiting rises above zero.
        painted = 0;
        Volatile.Write(ref waiting, Changes.Count);
        // The calling thread paints as well, so a single changed tile queues no helper.
        for (var i = Math.Min(helpers, Changes.Count - 1); i > 0; i--) ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        ((IThreadPoolWorkItem)this).Execute();
        // The threshold of -1 keeps the wait from sleeping a millisecond or more, which would be
        // long beside the painting of a tile.
        var pause = new SpinWait();
        while (Volatile.Read(ref painted) < Changes.Count) pause.SpinOnce(sleep1Threshold: -1);
    }

    // Whoever comes late finds nothing left to do, or helps with the next picture.
    void IThreadPoolWorkItem.Execute()
    {
        // Each decrement gives an index to one thread only, from the last down to 0. Tiles do not
        // overlap, so no two threads write the same pixel.
        for (var i = Interlocked.Decrement(ref waiting); i >= 0; i = Interlocked.Decrement(ref waiting))
        {
            Paint(Changes[i]);
            Interlocked.Increment(ref painted);
        }
    }

    private void Paint(SDL_Rect box)
    {
        ref var tile = ref tiles[(box.y / TileHeight * columns) + (box.x / TileWidth)];
        tile.Painted = tile.Content;
        var area = new Area(Pixels, Width, box.x, box.y, box.x + box.w, box.y + box.h);
        // From the top down, to know what will be hidden; then from the bottom up.
        Span<int> layers = stackalloc int[MostLayers];
        Span<uint> hidden = stackalloc uint[MostLayers];
        var count = 0;
        // Counting goes one past what fits: 97 means that there are too many, and the search for
        // hidden cells is left out.
        for (var at = tile.First; at != None && count <= MostLayers; at = entries[at].Next, count++)
            if (count < MostLayers) layers[count] = entries[at].Quad;

        // What fades hides nothing but what fades with it.
        var (all, beyond, current) = (0u, 0u, 0);
        // The cells in all are hidden by what lies above; beyond keeps those hidden from above the
        // group being passed. On leaving a fading group all goes back to beyond, because what lies
        // under the group shines through it.
        for (var i = count - 1; i >= 0 && count <= MostLayers; i--)
        {
            var fading = fadings[layers[i]];
            if (fading != current)
            {
                if (current > 0) all = beyond;
                (beyond, current) = (all, fading);
            }

            hidden[i] = all;
            // A clip that cuts into the tile could leave part of a cell open, so such a quad hides
            // nothing.
            if (all != uint.MaxValue && covers[layers[i]] && Contains(clips[layers[i]], box)) all |= Shape.HiddenBy(Corners(layers[i]), quads.Regions[layers[i]], new Vector2(box.x, box.y));
        }

        if (current > 0) all = beyond;
        // With all 32 cells hidden, the ground would be painted over completely and is left out.
        if (all != uint.MaxValue)
            for (var y = area.Top; y < area.Bottom; y++) new Span<uint>(area.At(area.Left, y), box.w).Fill(ground);
        if (count > MostLayers) hidden.Clear();
        var layer = 0;
        for (var at = tile.First; at != None;)
            at = fadings[entries[at].Quad] == 0 ? Paint(area, at, hidden, ref layer) : PaintTogether(area, at, hidden, ref layer);
    }

    /// <returns>What lies on it.</returns>
    private int Paint(in Area area, int at, ReadOnlySpan<uint> hidden, ref int layer)
    {
        var quad = entries[at].Quad;
        var covered = layer < hidden.Length ? hidden[layer] : 0;
        // Counts skipped quads, too, to stay in step with the list. Layers beyond the end of
        // hidden are painted whole.
        layer++;
        if (covered != uint.MaxValue)
        {
            var clip = clips[quad];
            Shape.Paint(area.Within(clip.x, clip.y, clip.x + clip.w, clip.y + clip.h), Corners(quad), quads.Regions[quad], covered);
        }

        return entries[at].Next;
    }

    /// <summary>Paints all that fades together as if it were solid, and takes it back by as much as it has faded.</summary>
    private int PaintTogether(in Area area, int at, ReadOnlySpan<uint> hidden, ref int layer)
    {
        var (width, height) = (area.Right - area.Left, area.Bottom - area.Top);
        // Takes 128 * 64 * 4 = 32768 bytes of stack. Rows lie TileWidth apart even if the tile at
        // the edge is narrower.
        var before = stackalloc uint[TileWidth * TileHeight];
        for (var y = 0; y < height; y++) new Span<uint>(area.At(area.Left, area.Top + y), width).CopyTo(new Span<uint>(before + (y * TileWidth), width));

        var fading = fadings[entries[at].Quad];
        while (at != None && fadings[entries[at].Quad] == fading) at = Paint(area, at, hidden, ref layer);

        // An opacity of 0.25 becomes 64 of 256. It must not exceed 1, or the share left for the
        // old pixels would wrap round in Mix.
        var share = (ushort)MathF.Round(opacities[fading - 1] * 256);
        for (var y = 0; y < height; y++) Brush.Mix(area.At(area.Left, area.Top + y), before + (y * TileWidth), width, share);
        return at;
    }

    private Span<Vertex> Corners(int quad) => quads.Vertices.AsSpan(quad * 4, 4);

    private static bool Contains(SDL_Rect clip, SDL_Rect box) => clip.x <= box.x && clip.y <= box.y && clip.x + clip.w >= box.x + box.w && clip.y + clip.h >= box.y + box.h;

    private SDL_Rect Box(int tile)
    {
        var (left, top) = (tile % columns * TileWidth, tile / columns * TileHeight);
        return new SDL_Rect { x = left, y = top, w = Math.Min(TileWidth, Width - left), h = Math.Min(TileHeight, Height - top) };
    }

    /// <summary>
    /// Appends at the end, so walking from First goes from the bottom to the top.
    /// </summary>
    private void Enter(ref Tile tile, int quad)
    {
        if (entryCount == entries.Length) Array.Resize(ref entries, entryCount * 2);
        entries[entryCount] = new Entry { Quad = quad, Next = None };
        if (tile.Last == None) tile.First = entryCount;
        else entries[tile.Last].Next = entryCount;
        tile.Last = entryCount++;
    }

    /// <summary>
    /// Looks only at the outermost places, which is enough for upright boxes; the caller checks
    /// IsBox first.
    /// </summary>
    private bool Covers(Vector2 low, Vector2 high, SDL_Rect clip, int column, int row)
    {
        var box = Box((row * columns) + column);
        return low.X <= box.x && low.Y <= box.y && high.X >= box.x + box.w && high.Y >= box.y + box.h
            && clip.x <= box.x && clip.y <= box.y && clip.x + clip.w >= box.x + box.w && clip.y + clip.h >= box.y + box.h;
    }

    /// <summary>
    /// The first edge may run along either axis, so mirrored boxes and those turned by a quarter
    /// pass as well.
    /// </summary>
    private static bool IsBox(ReadOnlySpan<Vertex> corners) =>
        (corners[0].Place.X == corners[3].Place.X && corners[1].Place.X == corners[2].Place.X && corners[0].Place.Y == corners[1].Place.Y && corners[2].Place.Y == corners[3].Place.Y)
        || (corners[0].Place.Y == corners[3].Place.Y && corners[1].Place.Y == corners[2].Place.Y && corners[0].Place.X == corners[1].Place.X && corners[2].Place.X == corners[3].Place.X);

    /// <summary>
    /// The corners go in as raw bits, eight bytes at a time. The picture's own pixels are not read:
    /// if they change while corners and clip stay, only another Stamp makes the tile repaint.
    /// </summary>
    private static ulong Digest(Region region, ReadOnlySpan<Vertex> corners, SDL_Rect clip)
    {
        var digest = ((ulong)region.Stamp << 32) ^ (ulong)(((long)clip.x << 48) ^ ((long)clip.y << 32) ^ ((long)clip.w << 16) ^ clip.h);
        foreach (var part in MemoryMarshal.Cast<Vertex, ulong>(corners)) digest = (BitOperations.RotateLeft(digest, 23) ^ part) * 0xD6E8FEB86659FD93;
        return digest ^ (digest >> 29);
    }
}
