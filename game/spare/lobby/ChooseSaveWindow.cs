/*
 * Lets the player settle which of two saves survives. The constructor takes the cloud's data as
 * already fetched, OnInit fills two lists of passed counts through Fill, and each button passes
 * its choice to RemoteSaveManager and closes the window.
 */
using System.Text.Json.Nodes;
using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Shows the progress of this device beside the one of the cloud, and keeps the chosen one.</summary>
public sealed class ChooseSaveWindow : WindowExtend
{
    readonly JsonNode _remoteJsonData;
    /// <summary>
    /// Needs an entry for every number from 0 up to, but not including, GameName.DEF: the remote
    /// list reads it by index, and a missing key throws.
    /// </summary>
    readonly Dictionary<GameName, int> _removePassNum;
    readonly int _remoteGold;

    public ChooseSaveWindow(JsonNode remoteJsonData, Dictionary<GameName, int> removePassStageNum, int remoteGold)
    {
        (_remoteJsonData, _removePassNum, _remoteGold) = (remoteJsonData, removePassStageNum, remoteGold);
        Modal = true;
    }

    protected override void OnInit()
    {
        base.OnInit();
        var _frmChooseSave = (UIChooseSaveFrame)ContentPane!;
        Fill(_frmChooseSave.localStageInfo.stageInfoList, LobbyModel.inst.FetchPassCount);
        Fill(_frmChooseSave.remoteStageInfo.stageInfoList, game => _removePassNum[game]);
        _frmChooseSave.remoteGold.InitFromData(_remoteGold);
        _frmChooseSave.localGold.btnAddCoin.Visible = _frmChooseSave.remoteGold.btnAddCoin.Visible = false;

        _frmChooseSave.btnChooseLocal.Click.Add(() =>
        {
            RemoteSaveManager.inst.UseLocalCoverRemote();
            Close();
        });

        _frmChooseSave.btnChooseRemote.Click.Add(() =>
        {
            // Hands over the whole remote save; the counts and gold passed beside it serve for
            // display here.
            RemoteSaveManager.inst.UseRemoteCoverLocal(_remoteJsonData);
            Close();
        });
    }

    /// <summary>Every number has its row, the newest games first, also those that name no game.</summary>
    static void Fill(ListView list, Func<GameName, int> passed)
    {
        list.ItemRenderer = (index, item) =>
        {
            // Rows run backwards through the numbers: if DEF were 10, row 0 would show game 9 and
            // row 9 game 0.
            var (row, game) = ((UIStageInfoListRender)item, GameName.DEF - 1 - index);
            row.ctrlGameName.SelectedIndex = (int)game;
            row.passNum.Text = passed(game).ToString();
        };
        list.ItemCount = (int)GameName.DEF;
    }
}
